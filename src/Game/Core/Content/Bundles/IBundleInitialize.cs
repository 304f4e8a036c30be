namespace Game;

/// <summary>A table named BundleInitializer in a bundle: it makes the bundle known to its feature before anybody uses it.</summary>
public abstract class IBundleInitialize : DataAsset
{
    public abstract void Initialize();
}
