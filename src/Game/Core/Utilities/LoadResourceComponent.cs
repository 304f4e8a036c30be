namespace Game;

/// <summary>Puts a copy of a template below its object, the first time that it is seen.</summary>
public sealed class LoadResourceComponent : Component
{
    /// <summary>Of the template, when there is no <see cref="DirectReference"/>.</summary>
    public string Path = "";

    public SceneObject? DirectReference;

    private SceneObject? _loadedResource;

    protected override void OnEnabled()
    {
        if (_loadedResource == null)
            _loadedResource = DirectReference != null ? Transform.LoadFromPrefab(DirectReference) : Transform.LoadFromResources(Path);
    }
}
