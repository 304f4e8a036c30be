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

/// <summary>Shows a picture that is stored in a bundle as a JPEG or PNG file.</summary>
public sealed class BundledAssetAutoLoader_ImageAsBytes : BundledAssetAutoLoader<FileAsset>
{
    public Image? TargetImage;

    private readonly DecodedPicture picture = new();

    protected override void OnAssetLoad(FileAsset asset) =>
        picture.Show(asset, TargetImage != null ? TargetImage.SceneObject : SceneObject);

    protected override void UnloadAsset() => picture.Drop();
}
