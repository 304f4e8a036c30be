using System.Collections.Generic;
using Vandrel.KZ.Bundles.Segments;
using Vandrel.KZ.Json;

namespace Vandrel.KZ.General;

/// <summary>The segments that come with the game.</summary>
public interface ISegmentsSettings
{
    uint Version { get; }

    /// <summary>With the values that a new player has.</summary>
    Dictionary<string, IGenericVariable> GlobalVariables { get; }

    /// <summary>By their ids.</summary>
    Dictionary<string, Segment> Segments { get; }
}

/// <inheritdoc cref="ISegmentsSettings" />
public sealed class SegmentsSettings : ISegmentsSettings
{
    public uint Version { get; set; }

    public Dictionary<string, IGenericVariable> GlobalVariables { get; set; } = [];

    public Dictionary<string, Segment> Segments { get; set; } = [];

    internal static SegmentsSettings ReadBuiltIn() =>
        TextScriptableObject.Load("Config/Segments") is { } resource ? IdlSerializer.Instance.Deserialize<SegmentsSettings>(resource.Text)! : new();
}
