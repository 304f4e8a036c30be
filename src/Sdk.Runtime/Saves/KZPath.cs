using Engine;

namespace Vandrel.KZ.Core;

/// <summary>Where the SDK keeps its files.</summary>
public static class KZPath
{
    public static string PersistentDataPath => World.Current.Platform.DataFolder;

    public static UserDataPaths User => new(PersistentDataPath);

    public static BundlesDataPaths Bundles => new(PersistentDataPath);
}
