namespace Game;

/// <summary>What is known of the regions before their bundles are here: it comes in a small bundle of its own.</summary>
public sealed partial class RegionManager
{
    private const string _metadataPath = "levels.metadata.regions.data";
    private const string _assetBundleKey = "asset_bundle";
    private const int MetadataAttempts = 2;

    /// <summary>Real seconds. The map is held up meanwhile.</summary>
    private const float MetadataPatience = 2;

    [Required]
    private AssetByGuidBundleReference _metadataBundleRef;

    /// <summary>Serves when that bundle is not to be had.</summary>
    [Required]
    private RegionsMetadata builtInMetadata;

    private RegionsMetadata? _metadata;

    public static string GetAssetBundlePlatform() => AssetBundles.Utility.GetPlatformName().ToLowerInvariant();

    /// <summary>A region without a bundle in the configuration is built in.</summary>
    public static bool RegionConfigBundleNodeExists(int id) =>
        KZConfig.TryGetBinaryInfo($"{_regionsPath}.{RegionPrefix}{id}.data.{GetAssetBundlePlatform()}.{_assetBundleKey}", out _);

    /// <summary>False, and nothing is heard, when the configuration has no bundle below that node.</summary>
    private static bool FetchBundle(string nodePath, Action success, Action fail)
    {
        if (!KZConfig.TryGetNode($"{nodePath}.{GetAssetBundlePlatform()}", out var node))
            return false;
        ContentAssistant.main!.LoadAndDownloadAssetBundleFromKz(node, _assetBundleKey, _ => success(), fail);
        return true;
    }

    private IEnumerator<Wait> LoadMetadata()
    {
        bool? isLoaded = false;
        var patience = Time.RealNow + MetadataPatience;
        for (var attempt = 0; attempt < MetadataAttempts && isLoaded == false; attempt++)
        {
            isLoaded = null;
            if (!FetchBundle(_metadataPath, () => isLoaded = true, () => isLoaded = false))
            {
                UseMetadata(builtInMetadata);
                yield break;
            }

            while (isLoaded == null && Time.RealNow < patience)
                yield return Wait.Frame;
        }

        var fetched = isLoaded == true ? ContentAssistant.main!.LoadResource<RegionsMetadata>(_metadataBundleRef) : null;
        if (fetched == null)
            Log.Warning("Failed to load asset bundle for all regions metadata");
        UseMetadata(fetched != null ? fetched : _metadata != null ? _metadata : builtInMetadata);
    }

    /// <summary>Its texts are known as long as its bundle is open; its fonts have to be handed on.</summary>
    private void UseMetadata(RegionsMetadata next)
    {
        if (next == _metadata)
            return;
        if (GhFontLoader.HasInstance())
        {
            if (_metadata != null)
                GhFontLoader.Instance.UnloadLanguageFontAssociations(_metadata.LanguageFontAssociations, localize: false);
            GhFontLoader.Instance.LoadAuxiliaryLanguageFontAssociations(next.LanguageFontAssociations, localize: true);
        }

        _metadata = next;
    }

    /// <summary>The configuration may know regions that the bundle does not, and has the last word on titles.</summary>
    private RegionsMetadata.Metadata? MetadataOf(int id, string path)
    {
        var record = _metadata!.GetMetadata(id);
        if (!KZConfig.TryGetNode(path + ".data", out var data))
            return record;
        if (record == null)
            _metadata.AddMetadata(id, record = new RegionsMetadata.Metadata { RegionId = id });
        if (!data.TryGetString("title_loc_key", out var title, ""))
            Log.Error("Missing title_loc_key for region: " + id);
        record.TitleLocalizationKey = title!;
        return record;
    }
}
