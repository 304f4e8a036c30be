using Engine;

namespace Game;

/// <summary>A picture out of a bundle, on the image of the same object unless another one is named.</summary>
public sealed class BundledAssetAutoLoader_Image : BundledAssetAutoLoader<Sprite>
{
    public Image? TargetImage;

    protected override void OnAssetLoad(Sprite asset) => Show(asset);

    protected override void UnloadAsset() => Show(null);

    private void Show(Sprite? sprite)
    {
        if (TargetImage == null)
            TargetImage = GetComponent<Image>();
        if (TargetImage != null)
            TargetImage.Sprite = sprite;
    }
}
