using System;
using System.Collections.Generic;
using System.Collections.Immutable;
using Net.Vandrel.Services.Common.Traits;

namespace Studio.Config;

/// <summary>What a formula may name. That depends on where it stands: only those of flows see the configuration, for one.</summary>
internal sealed record FormulaNames
{
    /// <summary>Traits, and the variables that are in reach, each with its group: <c>Economy.GoldBalance</c>, <c>$flow.losses</c>.</summary>
    public ImmutableHashSet<string> Members { get; init; } = [];

    public ImmutableHashSet<string> Segments { get; init; } = [];

    /// <summary>The paths that can be read behind <c>$config.</c></summary>
    public IReadOnlyDictionary<string, TraitDataType> Config { get; init; } = ImmutableDictionary<string, TraitDataType>.Empty;

    /// <summary>Whether an event is at hand that has such a field, to be read behind <c>$event.</c></summary>
    public Func<string, bool> HasEventField { get; init; } = static _ => false;
}
