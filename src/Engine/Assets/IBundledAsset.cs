using System;

namespace Engine;

/// <summary>
/// Names an asset of a bundle that may be downloaded later. The game would notice a missing asset only after the download, so the content
/// check looks for it beforehand.
/// </summary>
public interface IBundledAsset
{
    string AssetBundleName { get; }

    string AssetName { get; }

    Type? AssetType { get; }
}
