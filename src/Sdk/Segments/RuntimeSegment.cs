using System.Collections.Generic;
using System.Diagnostics.CodeAnalysis;
using Net.Vandrel.Pelican.Common;
using Vandrel.KZ.Bundles.Evaluator;
using Vandrel.KZ.General;

namespace Vandrel.KZ.Bundles.Segments;

/// <summary>A segment together with the player's values, which its formula reads as <c>$local</c>.</summary>
internal sealed record RuntimeSegment(string Id, Formula Formula, SegmentState State, string Name) : IVariablesStorage
{
    public string GetGroupName() => "$local";

    public bool TryGetVariable(string entryName, [NotNullWhen(true)] out IGenericVariable? variable) =>
        State.LocalVariables.TryGetValue(entryName, out variable);
}

/// <summary>What the formulas of all segments read as <c>$global</c>.</summary>
internal sealed record RuntimeGlobalVariables(Dictionary<string, IGenericVariable> Variables) : IVariablesStorage
{
    public string GetGroupName() => "$global";

    public bool TryGetVariable(string entryName, [NotNullWhen(true)] out IGenericVariable? variable) => Variables.TryGetValue(entryName, out variable);
}
