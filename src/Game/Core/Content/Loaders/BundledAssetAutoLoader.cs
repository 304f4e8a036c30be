namespace Game;

/// <summary>Shows something out of a bundle for as long as its object is there.</summary>
public abstract class BundledAssetAutoLoader<T> : Component where T : EngineObject
{
    [Required]
    public AssetByGuidBundleReference? Asset;

    /// <summary>Holds the game up rather than showing the place empty for a moment.</summary>
    public bool LoadSynchronously = true;

    /// <summary>Grows each time the object goes, so that what was asked for before is turned away when it arrives.</summary>
    private int departures;

    protected abstract void OnAssetLoad(T asset);

    protected abstract void UnloadAsset();

    protected virtual void LoadAsset()
    {
        var askedAfter = departures;
        if (ContentAssistant.main == null)
            Log.Error($"Attempted to load bundled asset before content assistant ready. Asset: {Asset}");
        else if (LoadSynchronously)
            Receive(ContentAssistant.main.LoadResource<T>(Asset));
        else
            ContentAssistant.main.LoadResourceAsync<T>(Asset, Receive);

        void Receive(T? asset)
        {
            if (asset != null && askedAfter == departures)
                OnAssetLoad(asset);
        }
    }

    protected override void OnEnabled() => LoadAsset();

    protected override void OnDisabled()
    {
        departures++;
        UnloadAsset();
    }
}
