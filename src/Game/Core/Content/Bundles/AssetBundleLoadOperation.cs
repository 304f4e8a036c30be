namespace AssetBundles;

/// <summary>A bundle, or something in it, on its way. Routines wait for it.</summary>
public class AssetBundleLoadOperation(string assetBundleName) : IOperation
{
    /// <summary>Called once when it comes to nothing.</summary>
    internal event Action? Failed;

    public string AssetBundleName { get; } = assetBundleName;

    public bool IsDone { get; private set; }

    public float Progress => IsDone ? 1 : 0;

    internal static AssetBundleLoadOperation Done(string assetBundleName) => new(assetBundleName) { IsDone = true };

    internal void Finish(bool isSuccess = true)
    {
        IsDone = true;
        if (!isSuccess)
            Failed?.Invoke();
    }
}

public sealed class AssetBundleLoadAssetOperation(string assetBundleName) : AssetBundleLoadOperation(assetBundleName)
{
    internal object? Asset { get; set; }

    /// <summary>None while the load runs, and when the bundle has nothing of that name and type.</summary>
    public T? GetAsset<T>() where T : class => Asset as T;
}
