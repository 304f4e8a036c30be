namespace Game;

/// <summary>Which picture lies behind a level.</summary>
public static class GameplayBackground
{
    private static readonly string[] Pictures = ["dusk", "night", "dawn", "autumn", "winter"];

    /// <summary>Of the region that the map shows, or else of the level's. None without a map, and until the region's bundle is here.</summary>
    public static Sprite? OfRegion()
    {
        if (!RegionManager.HasInstance())
            return null;
        var level = Level.CurrentProgressionType == ProgressionType.MainMap ? LevelProfile.Main!.level : ApiManager.Instance.CurrentLevel;
        var regions = RegionManager.Instance;
        var region = regions.CurrentRegion ?? regions.GetRegionDefinitions().FirstOrDefault(known => known.ContainsLevelId(level)) ?? regions.GetRegionDefinition(1);
        return region is { DependenciesLoaded: true } ? region.GetGameplayBackgroundFromAssetBundle() : null;
    }

    /// <summary>For where there is no region.</summary>
    /// <param name="backgroundId">As the level names it, from 1; more than there are begin again.</param>
    public static LoadOperation<Sprite> LoadAsync(int backgroundId) =>
        Assets.LoadAsync<Sprite>("backgrounds/" + Pictures[(backgroundId + Pictures.Length - 1) % Pictures.Length]);
}
