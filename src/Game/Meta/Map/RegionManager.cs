using System.Collections.Generic;
using System.Linq;
using Engine;

namespace Game;

/// <summary>Which levels lie in which region of the map.</summary>
public class RegionManager : MonoService<RegionManager>
{
    private const int None = -1;

    [Content]
    private List<RegionDefinition> regions = [];

    /// <summary>What looks at the map.</summary>
    public static Camera? CurrentCamera => Camera.Main;

    public int TotalLevelsCount() => regions.Sum(region => region.LevelIdMax - region.LevelIdMin + 1);

    /// <summary>-1 when the level lies in no region.</summary>
    public int GetRegionIdForLevel(int levelId)
    {
        var region = regions.Find(region => levelId >= region.LevelIdMin && levelId <= region.LevelIdMax);
        if (region != null)
            return region.Id;
        if (levelId <= TotalLevelsCount())
            Log.Error("Could not find region for level ID: " + levelId);
        return None;
    }

    public class RegionDefinition
    {
        public int Id;
        public int LevelIdMin;
        public int LevelIdMax;
    }
}
