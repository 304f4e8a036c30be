namespace Game;

/// <summary>A font out of a bundle, for the text of the same object unless another one is named.</summary>
public sealed class BundledAssetAutoLoader_TmpFontAsset : BundledAssetAutoLoader<Font>
{
    public Text? Target;

    private Text Label => Target != null ? Target : GetComponent<Text>()!;

    protected override void OnAssetLoad(Font asset) => Label.Font = asset;

    protected override void UnloadAsset() => Label.Font = null;
}
