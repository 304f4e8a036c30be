namespace Game;

/// <summary>Which picture lies behind a level.</summary>
public static class GameplayBackground
{
    private static readonly string[] Pictures = ["dusk", "night", "dawn", "autumn", "winter"];

    /// <summary>That which the map shows, or else the level's. None without a map, and until the region's bundle is here.</summary>
    private static RegionManager.RegionDefinition? Region
    {
        get
        {
            if (!RegionManager.HasInstance())
                return null;
            var level = Level.CurrentProgressionType == ProgressionType.MainMap ? LevelProfile.Main!.level : ApiManager.Instance.CurrentLevel;
            var regions = RegionManager.Instance;
            var region = regions.CurrentRegion ?? regions.GetRegionDefinitions().FirstOrDefault(known => known.ContainsLevelId(level)) ?? regions.GetRegionDefinition(1);
            return region is { DependenciesLoaded: true } ? region : null;
        }
    }

    public static Sprite? OfRegion() => Region?.GetGameplayBackgroundFromAssetBundle();

    /// <summary>For a player who begins with a level, and has not seen the map yet.</summary>
    public static void FillWindow()
    {
        if (Region is { } region)
            RegionSurroundings.Show(region);
    }

    /// <summary>For where there is no region.</summary>
    /// <param name="backgroundId">As the level names it, from 1; more than there are begin again.</param>
    public static LoadOperation<Sprite> LoadAsync(int backgroundId) =>
        Assets.LoadAsync<Sprite>("backgrounds/" + Pictures[(backgroundId + Pictures.Length - 1) % Pictures.Length]);
}
