using System;
using System.Linq;
using Engine;

namespace Game.Tests.Meta;

/// <summary>The night market as it is shipped: one level a night, and lanterns that pay more with each win in a row.</summary>
public class DailyEventTests : LiveEventTest
{
    private const string Icon = "MarketIcon";

    private static int Gold => ApiManager.Instance.CurrencyBalance;

    private static DailyLevelOffPathEventProgressData Progress => ApiManager.Instance.DailyLevelOffPathEventProgress.Values.Last();

    [Fact]
    public void EachWinInARowPaysMoreAndTheLastLanternPaysAgainAndAgain()
    {
        var market = Meet(year: 2031);
        EnterEventMap(Icon);
        var gold = Gold;
        foreach (var (night, paid) in new[] { 75, 175, 325, 525, 925, 1325 }.Index())
        {
            Assert.Equal(Math.Min(night, 4), market.GetCurrentRewardStreakClamped());
            PlayEventLevel("Begin");
            Assert.Equal(("treat", night + 1), (TargetAreaIcons.Instance.GetIcon(CollectionType.SEGF)!.Name, Progress.levelStreak - 1));
            Win();
            ReturnToEventMap();
            RestOnEventMap();
            Assert.Equal((gold + paid, Math.Min(night + 1, 5), false), (Gold, market.GetCurrentRewardStreakClamped(), market.IsAttemptAvailable()));
            Assert.Null(Find.Object("Begin"));
            AwaitNextNight();
        }

        Assert.Empty(ApiManager.Instance.ScheduledRewards);
        var next = GoToNextOccurrence<DailyLevelOffPathEvent>();
        Assert.Equal((0, true), (next.GetCurrentRewardStreakClamped(), next.IsAttemptAvailable()));
    }

    private DailyLevelOffPathEvent Meet(int year = 2027) => Meet<DailyLevelOffPathEvent>(series: 22, year: year);

    private void AwaitNextNight()
    {
        Clock.Advance(TimeSpan.FromDays(1));
        Step(120);
        RestOnEventMap();
    }
}
