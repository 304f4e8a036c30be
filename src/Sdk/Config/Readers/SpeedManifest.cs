using System;
using System.Collections.Generic;
using Net.Vandrel.Pelican.Common;
using Newtonsoft.Json;

namespace Vandrel.KZ.Bundles;

/// <summary>The list of a bundle's files.</summary>
[JsonConverter(typeof(SpeedManifestJsonNetConverter))]
public sealed class SpeedManifest(List<BundleFile> files, DateTime createdAt, uint version)
{
    public SpeedManifest()
        : this([], default, 0) { }

    public List<BundleFile> Files { get; } = files;

    public DateTime CreatedAt { get; } = createdAt;

    public uint Version { get; } = version;
}
