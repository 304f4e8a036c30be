namespace AssetBundles;

public static class Utility
{
    /// <summary>
    /// Under which name configuration lists a bundle. Ours are the same on every machine, so all of them use the entry
    /// that is always there.
    /// </summary>
    public static string GetPlatformName() => "Android";
}
