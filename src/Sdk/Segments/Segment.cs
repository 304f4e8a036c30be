using System.Collections.Generic;
using Net.Vandrel.Pelican.Common;
using Vandrel.KZ.General;

namespace Vandrel.KZ.Bundles.Segments;

/// <summary>The players for whom a formula holds.</summary>
public sealed class Segment
{
    public string Id { get; set; } = "";

    public string Name { get; set; } = "";

    /// <summary>With the values that a new player has.</summary>
    public Dictionary<string, IGenericVariable> LocalVariables { get; set; } = [];

    public Formula Formula { get; set; } = new();
}
