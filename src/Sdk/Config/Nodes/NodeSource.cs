using System;

namespace Vandrel.KZ.Bundles;

/// <summary>Which layer of a configuration a value comes from.</summary>
public abstract record NodeSource;

/// <summary>The bundle's own values.</summary>
public sealed record ConfigSource : NodeSource;

public sealed record MutationSource(string MutationId, string SegmentId) : NodeSource;

public sealed record ExperimentSource(long ExperimentId, ushort VariantId, string? SegmentId) : NodeSource;

/// <summary>A prediction.</summary>
public sealed record NevrinSource(Guid NevrinProblemId) : NodeSource;

/// <summary>A tester has set it.</summary>
public sealed record ConfigTestVariableSource : NodeSource;
