using Engine;
using SharedCore;
using Vandrel.KZ;

namespace Game.Tests.Shop;

/// <summary>Interstitials, with the shipped rules.</summary>
public class InterstitialTests : WholeGameTest
{
    [Theory]
    [InlineData(29, 8, 0)]
    [InlineData(30, 7, 0)]
    [InlineData(30, 8, 1)]
    public void AnInterstitialFollowsAWinOnceEnoughLevelsWerePlayed(int level, int played, int shown)
    {
        TheAds.Will(AdOutcome.Skipped);
        Open(level: 1);
        StepIntoLevel();
        Reach(level);
        EndLevels(played - 1);
        Win();
        Step(400);
        Assert.Equal((shown, shown, 1f), (TheAds.Shown.Count, ApiManager.Instance.UserData.InterstitialWatched, Time.Scale));
    }

    [Fact]
    public void LevelsCountTowardsTheNextInterstitialOnlyAfterItsCooldown()
    {
        var clock = HoldClock();
        MakeInterstitialDue(AdOutcome.Skipped);
        Assert.Equal([0, 1, 1], [TryToShow(AdSource.level_end_failure), TryToShow(), TryToShow()]);
        EndLevels(8);
        Assert.Equal(1, TryToShow());
        clock.Advance(System.TimeSpan.FromMinutes(31));
        Step(180);
        EndLevels(7);
        Assert.Equal(1, TryToShow());
        EndLevels(1);
        Assert.Equal(2, TryToShow());
    }

    [Theory]
    [InlineData(AdOutcome.Story, 7.5, 1)]
    [InlineData(AdOutcome.FailureToShow, 0, 0)]
    [InlineData(AdOutcome.Silence, 5, 0)]
    public void GameIsPausedUntilTheInterstitialIsOver(AdOutcome outcome, double seconds, int watched)
    {
        MakeInterstitialDue(outcome);
        var begin = Time.RealNow;
        AdService.Instance.ShowInterstitialAd(AdSource.level_end_success);
        AdService.Instance.PauseForInterstitial();
        Assert.Equal((float.Epsilon, true, 1), Stillness());
        StepUntil(static () => Time.Scale == 1);
        Assert.Equal(seconds, Time.RealNow - begin, tolerance: 0.5);
        Assert.Equal(((1f, false, 0), watched), (Stillness(), ApiManager.Instance.UserData.InterstitialWatched));

        (float, bool, int) Stillness() => (Time.Scale, World.Sound.IsPaused, ControlAssistant.main.GetInputBlockRequestsCount());
    }

    [Fact]
    public void InterstitialCanBeSkippedWhileGameTimeIsPaused()
    {
        MakeInterstitialDue(AdOutcome.Story);
        Assert.Equal((1, float.Epsilon), (TryToShow(), Time.Scale));
        Tap("SkipAd");
        Assert.Equal((1f, true), (Time.Scale, TheGame.IsOnMap));
    }

    private static void Reach(int level) => KZTraitsGenerated.GameActivity.HighestLevel_Player = ApiManager.Instance.CurrentLevel = level;

    private void MakeInterstitialDue(AdOutcome outcome)
    {
        OpenMap(1);
        TheAds.Will(outcome);
        Reach(30);
        EndLevels(8);
    }

    private void EndLevels(int count)
    {
        for (var i = 0; i < count; i++)
        {
            KZLocalEventsGenerated.SubmitLevelEnd_Event(new() { LevelPassed = 1 });
            Step(5);
        }

        Step(60);
    }

    /// <returns>The number of interstitials shown so far.</returns>
    private int TryToShow(AdSource point = AdSource.level_end_success)
    {
        AdService.Instance.ShowInterstitialAd(point);
        Step(120);
        return TheAds.Shown.Count;
    }
}
