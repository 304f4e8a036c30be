using Engine;

namespace Game;

/// <summary>A copy of a template out of a bundle, below this object unless another parent is named.</summary>
public sealed class BundledAssetAutoLoader_Prefab : BundledAssetAutoLoader<SceneObject>
{
    public Transform? Parent;

    private SceneObject? copy;

    protected override void OnAssetLoad(SceneObject asset) => copy = (Parent != null ? Parent : Transform).LoadFromPrefab(asset);

    protected override void UnloadAsset() => Destroy(copy);
}
