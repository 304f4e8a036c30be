using System.Collections.Generic;

namespace Game;

/// <summary>The scores for one, two and three stars of levels from before level files named their own.</summary>
public static class ScoreStarFromMemory
{
    private const int FirstUniform = 6;
    private const int LastUniform = 25;

    private static readonly int[] Uniform = [100000, 110000, 120000];

    private static readonly Dictionary<int, int[]> _legacyThresholds = new()
    {
        [1] = [30000, 60000, 100000],
        [2] = [40000, 60000, 100000],
        [3] = [40000, 70000, 100000],
        [4] = [50000, 80000, 100000],
        [5] = [50000, 75000, 100000],
        [26] = [100000, 115000, 130000],
        [100] = [100000, 126000, 145000],
        [805] = [100000, 115000, 135000],
        [10116] = [100000, 130000, 160000],
        [10235] = [50000, 75000, 100000],
    };

    /// <summary>None for a level that is not known here.</summary>
    public static int[]? GetLegacyThresholds(int levelNumber) =>
        levelNumber is >= FirstUniform and <= LastUniform ? Uniform : _legacyThresholds.GetValueOrDefault(levelNumber);
}
