namespace Game;

/// <summary>Shows on an image what a camera draws into a texture.</summary>
public sealed class TextureToSprite : Component
{
    [Runtime]
    public RenderTexture? renderTexture;

    public Image? destinationImage;

    protected override void OnStarted()
    {
        // An image can show the texture itself, so nothing is copied from frame to frame.
        if (renderTexture != null && destinationImage != null)
            destinationImage.Sprite = Sprite.Of(renderTexture);
        else
            Log.Warning("TextureToSprite has NULL params. this script will do nothing.");
    }
}
