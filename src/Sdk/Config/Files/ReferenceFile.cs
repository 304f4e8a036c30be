using System;

namespace Vandrel.KZ.Bundles;

/// <summary>The kinds of bundle.</summary>
public enum FileSource
{
    Config,
    Experiment,
    Event,
    Flow,
}

/// <summary>One bundle's claim on a file. Claims of the same bundle are equal, whatever its version.</summary>
/// <param name="Id">0 for the configuration.</param>
public readonly record struct ReferenceFile(FileSource Source, long Id, uint Version)
{
    public bool Equals(ReferenceFile other) => Source == other.Source && Id == other.Id;

    public override int GetHashCode() => Id.GetHashCode() ^ ((int)Source * 100000);

    public override string ToString() => Source == FileSource.Config ? "config" : FormattableString.Invariant($"{Source.ToString().ToLowerInvariant()} {Id}");
}
