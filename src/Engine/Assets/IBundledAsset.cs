using System;

namespace Engine;

/// <summary>Names an asset of a bundle that may come later. The game notices only then whether there is one; the check of all content does before.</summary>
public interface IBundledAsset
{
    string AssetBundleName { get; }

    string AssetName { get; }

    Type? AssetType { get; }
}
