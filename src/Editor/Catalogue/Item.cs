namespace Match3Editor;

/// <summary>An entry of the catalogue.</summary>
/// <param name="image">Its picture, of which all others are copies.</param>
public sealed record Item(SceneObject button, SceneObject image, EditorContentDescription desc)
{
    /// <summary>Puts a picture of it into a rectangle.</summary>
    public SceneObject ShowIn(Transform place)
    {
        var picture = EngineObject.Instantiate(image, place);
        picture.RectTransform.Insets = default;
        return picture;
    }
}
