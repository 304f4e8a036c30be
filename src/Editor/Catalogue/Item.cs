namespace Match3Editor;

/// <summary>An entry of the catalogue.</summary>
/// <param name="image">The picture on the item's button. Its other pictures are copies of this one.</param>
public sealed record Item(SceneObject button, SceneObject image, EditorContentDescription desc)
{
    /// <summary>Adds a picture of the item that fills the place.</summary>
    public SceneObject ShowIn(Transform place)
    {
        var picture = EngineObject.Instantiate(image, place);
        picture.RectTransform.Insets = default;
        return picture;
    }
}
