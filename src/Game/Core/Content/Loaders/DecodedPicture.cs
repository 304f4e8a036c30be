namespace Game;

/// <summary>A JPEG or PNG file, unpacked onto the sprite or the image of an object. Its memory is free once it is dropped.</summary>
internal sealed class DecodedPicture
{
    private SceneObject? host;

    /// <summary>None while nothing is shown, and for a file that is no picture.</summary>
    public Sprite? Sprite { get; private set; }

    public void Show(FileAsset? file, SceneObject on)
    {
        Drop();
        var texture = ContentAssistant.CreateTextureFromTextAsset(file);
        Sprite = texture == null ? null : Sprite.Of(texture);
        host = on;
        Put();
    }

    public void Drop()
    {
        if (Sprite == null)
            return;
        EngineObject.DestroyNow(Sprite.Texture);
        Sprite = null;
        Put();
    }

    private void Put()
    {
        if (host == null)
            return;
        var renderer = host.GetComponent<SpriteRenderer>();
        if (renderer != null)
            renderer.Sprite = Sprite;
        var image = host.GetComponent<Image>();
        if (image != null)
            image.Sprite = Sprite;
    }
}
