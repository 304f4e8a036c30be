using System.IO;
using System.Linq;
using Vandrel.KZ.Core;

namespace Vandrel.KZ.Mediator.Utils;

/// <summary>The SDK's files as a whole.</summary>
public static class FileUtils
{
    /// <summary>Also when only its encrypted form is there.</summary>
    public static bool FileExists(string path) => File.Exists(path) || File.Exists(path + ".enc");

    public static bool IsUserDataExists() => UserData.Any(Path.Exists);

    public static bool IsBundlesExists() => KZPath.Bundles.Forgettable.Any(Path.Exists);

    /// <summary>The next start knows nobody.</summary>
    public static void ClearUserData() => Clear(UserData);

    /// <summary>The next start downloads everything again.</summary>
    public static void ClearBundles() => Clear(KZPath.Bundles.Forgettable);

    public static void ClearAllSdkFiles()
    {
        ClearBundles();
        ClearUserData();
    }

    private static string[] UserData => [.. KZPath.User.Forgettable, KZPath.Bundles.Space];

    private static void Clear(string[] paths)
    {
        foreach (var path in paths)
        {
            if (Directory.Exists(path))
                Directory.Delete(path, recursive: true);
            else if (File.Exists(path))
                File.Delete(path);
        }
    }
}
