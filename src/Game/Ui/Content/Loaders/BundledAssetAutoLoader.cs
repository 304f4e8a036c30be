using System;
using Engine;

namespace Game;

/// <summary>Shows something out of a bundle for as long as its object is there.</summary>
public abstract class BundledAssetAutoLoader<T> : Component where T : EngineObject
{
    [Required]
    public AssetByGuidBundleReference? Asset;

    /// <summary>Holds the game up rather than showing the place empty for a moment.</summary>
    public bool LoadSynchronously = true;

    protected abstract void OnAssetLoad(T asset);

    protected abstract void UnloadAsset();

    protected override void OnEnabled()
    {
        if (ContentAssistant.main == null)
            Log.Error($"Attempted to load bundled asset before content assistant ready. Asset: {Asset}");
        else if (LoadSynchronously)
            Receive(ContentAssistant.main.LoadResource<T>(Asset));
        else
            ContentAssistant.main.LoadResourceAsync<T>(Asset, Receive);
    }

    protected override void OnDisabled() => UnloadAsset();

    private void Receive(T? asset)
    {
        // The object may have gone while the asset was on its way.
        if (asset != null && this != null && IsActiveAndEnabled)
            OnAssetLoad(asset);
    }
}
