using System;
using System.Collections.Generic;
using System.Collections.Immutable;
using Net.Vandrel.Services.Common.Traits;

namespace Studio.Config;

/// <summary>
/// The names that a formula may use. They depend on where the formula is: only those of flows, for example, can read the configuration.
/// </summary>
internal sealed record FormulaNames
{
    /// <summary>Traits and the available variables, each with its group: <c>Economy.GoldBalance</c>, <c>$flow.losses</c>.</summary>
    public ImmutableHashSet<string> Members { get; init; } = [];

    public ImmutableHashSet<string> Segments { get; init; } = [];

    /// <summary>The paths that can be read behind <c>$config.</c></summary>
    public IReadOnlyDictionary<string, TraitDataType> Config { get; init; } = ImmutableDictionary<string, TraitDataType>.Empty;

    /// <summary>Whether the formula is about an event that has this field, which it reads as <c>$event.FIELD</c>.</summary>
    public Func<string, bool> HasEventField { get; init; } = static _ => false;
}
