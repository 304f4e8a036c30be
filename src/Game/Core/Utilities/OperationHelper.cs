namespace Game;

/// <summary>Makes the things that fly over the map out of their bundles.</summary>
public static class OperationHelper
{
    /// <summary>None, after a report, when it is not to be had.</summary>
    public static T? GetOperationComponent<T>(AssetByGuidBundleReference? operationAssetBundle) where T : class
    {
        if (operationAssetBundle == null)
        {
            Log.Error("operationAssetBundle == null");
            return null;
        }

        var made = ContentAssistant.main!.LoadAndInstantiateResource(operationAssetBundle);
        if (made != null)
            return made.GetComponent<T>();
        Log.Error("Can't load MainMap_StarFly resource");
        return null;
    }
}
