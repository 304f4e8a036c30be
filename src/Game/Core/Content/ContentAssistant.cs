using AssetBundles;

namespace Game;

/// <summary>
/// Where the game gets what designers made: templates by their names, icons of rewards, and whatever lies in bundles.
/// This file sets it up; what it offers is sorted into files of their own.
/// </summary>
public sealed partial class ContentAssistant : Component
{
    [Required]
    private AssetBundleManager _bundleManager;

    /// <summary>Opened when the game begins, because somebody needs their assets at any time.</summary>
    [Content]
    private List<string> _bundlesToLoadOnStart = [];

    /// <summary>None until the scene that brings it has been loaded.</summary>
    public static ContentAssistant? main { get; private set; }

    public AssetBundleManager bundleManager => _bundleManager;

    protected override void OnCreated()
    {
        main = this;
        IndexItems();
        _bundleManager.RegisterBundleLocation(AssetBundleManager.GetStreamingAssetsPath());
        _bundleManager.Initialize();
    }

    protected override void OnStarted()
    {
        foreach (var bundle in _bundlesToLoadOnStart)
            LoadAssetBundleSync(bundle);
    }
}
