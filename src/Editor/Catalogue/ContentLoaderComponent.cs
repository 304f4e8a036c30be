namespace Match3Editor;

/// <summary>Lists the objects that carry the descriptions of a game's items.</summary>
public abstract class ContentLoaderComponent : Component
{
    public abstract List<SceneObject> GetContents();
}

/// <summary>Has an object for each item of the table of codes, behind those that the scene gives it.</summary>
public sealed class GlimmerholdStandaloneContentLoader : ContentLoaderComponent
{
    public List<SceneObject> contents = [];

    public override List<SceneObject> GetContents() => contents;

    protected override void OnCreated() => contents.AddRange(GlimmerholdItems.Create(Transform));
}
