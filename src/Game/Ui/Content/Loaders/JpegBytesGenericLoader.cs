using Engine;

namespace Game;

/// <summary>
/// Shows a picture that comes as a file, on the image or the sprite of the same object. It takes up memory only while
/// the object is there.
/// </summary>
public sealed class JpegBytesGenericLoader : Component
{
    [Content]
    private FileAsset? _jpegBytes;

    private Sprite? shown;

    /// <summary>Shows another file. Without a picture in it there is nothing to see.</summary>
    public void ManualLoad(FileAsset? bytes, out Sprite? picture)
    {
        _jpegBytes = bytes;
        shown = null;
        picture = LoadTexture();
    }

    /// <summary>Unpacks the picture unless it is there already.</summary>
    public Sprite? LoadTexture()
    {
        if (shown == null && _jpegBytes != null)
        {
            var texture = ContentAssistant.CreateTextureFromByteArray(_jpegBytes.Bytes);
            shown = texture == null ? null : Sprite.Of(texture);
        }

        Show(shown);
        return shown;
    }

    protected override void OnEnabled() => LoadTexture();

    protected override void OnDisabled()
    {
        Show(null);
        if (shown != null)
            DestroyNow(shown.Texture);
        shown = null;
    }

    private void Show(Sprite? sprite)
    {
        var renderer = GetComponent<SpriteRenderer>();
        if (renderer != null)
            renderer.Sprite = sprite;
        var image = GetComponent<Image>();
        if (image != null)
            image.Sprite = sprite;
    }
}
