using System.Linq;
using static Vandrel.KZ.KZTraitsGenerated;

namespace Game.Tests.Play;

/// <summary>What playing leaves in the traits, the device's record and the tracking file.</summary>
public class PlayerRecordTests : WholeGameTest
{
    [Fact]
    public void LossAndWinAreCountedInTraitsProfileAndTracking()
    {
        Open(level: 1);
        StepIntoLevel();
        Session.Quit(showPreviousDialog: false);
        Step(90);
        Assert.Equal((1, 1, 1), (GameActivity.HighestLevelFails_Player, GameActivity.FirstLevelFailed_Player, GameActivity.GamesAtHighestLevel_Player));

        Press("Retry");
        Press("Play");
        StepUntil(() => Session.IsWaitingForMove);
        Win();
        Assert.Equal(
            (0, 1, 2, 2, UserData.GetStarCount(1)),
            (GameActivity.HighestLevelFails_Player, GameActivity.FirstLevelFailed_Player, GameActivity.HighestLevel_Player,
                GameActivity.TotalGamesPlayed, GameActivity.TotalStarsEarned_Player));

        var here = ProfileAtNextStart().Context;
        Assert.Equal(
            (2, 2, 2, 2),
            (here.TotalGamesPlayed_Player, here.GamesPlayedPerDay.Sum(), GameActivity.GamesPlayedLast7Days_Player,
                SessionsDaysPlanningTracking.Instance.GetGamesPlayedCountByLevel(1)));
    }

    [Fact]
    public void RegionToShowFollowsAMergedProfile()
    {
        OpenMap(level: 3);
        var player = ApiManager.Instance.UserData;
        var before = player.CachedRegionIdForDisplay;
        player.Merge(new UserData { current_level = 25 });
        StepUntil(() => player.CachedRegionIdForDisplay != before);
        Assert.Equal(RegionManager.Instance.GetRegionIdForLevel(25), player.CachedRegionIdForDisplay);
    }
}
