namespace AssetBundles;

/// <summary>An open bundle and how many need it: whoever opened it, and every bundle that uses its assets.</summary>
public sealed class LoadedAssetBundle(AssetBundle bundle)
{
    public int m_ReferencedCount = 1;

    public event Action? unload;

    public AssetBundle m_AssetBundle { get; } = bundle;

    /// <summary>The bundles that it holds open in turn.</summary>
    internal List<string> Needs { get; set; } = [];

    /// <summary>Assets that somebody took out of it stay alive.</summary>
    public void OnUnload()
    {
        m_AssetBundle.Unload(withAssets: false);
        unload?.Invoke();
    }
}
