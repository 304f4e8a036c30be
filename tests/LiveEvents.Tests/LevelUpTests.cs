using System;
using System.Linq;
using Engine;

namespace Game.Tests.LiveEvents;

public class LevelUpTests : LiveEventTest
{
    private const int Series = 3;

    [Theory]
    [InlineData(2026, false)]
    [InlineData(2055, true)]
    public void ChestStaysAtItsLevelAndIsPaidOnceWhenTheLevelIsReached(int year, bool isKilled)
    {
        var challenge = Meet<LevelUpChallengeEvent>(Series, level: 23, year);
        AnswerDialogsUntil(LevelUpRewardPreviewDialog.DialogName);
        Assert.Equal([26, 30, 35], challenge.GetPositionsForChests().Select(chest => chest.Level));
        AnswerDialogs();
        TapIcon("LevelUpIcon");
        Assert.Equal(LevelUpChallengeDialog.DialogName, OnTop);
        AnswerDialogs();
        TapIcon("LevelUpIcon");
        Assert.Equal(LevelUpRewardPreviewDialog.DialogName, OnTop);

        challenge.CollectTarget(2);
        ApiManager.Instance.CurrentLevel += 2;
        var arrows = Arrows();
        WinNextLevel();
        AnswerDialogsUntil("GenericRewardDialog");
        if (isKilled)
            challenge = ComeBack<LevelUpChallengeEvent>(isKilled: true);
        AnswerDialogs();
        Assert.Equal((arrows + 1, RewardVisual.silver_chest, "Level 30"), (Arrows(), challenge.CurrentRewardVisual, TextOf("LevelUpIcon(Clone)/Sign/Body/Timer/Words")));

        static int Arrows() => ApiManager.Instance.GetItemQuantity(Boost.RewardTypeToBoostName(RewardType.igb_arrow));
    }

    [Fact]
    public void TheChestsThatWereReachedArePaidAlsoAfterTheEnd()
    {
        var challenge = Meet<LevelUpChallengeEvent>(Series, level: 23);
        AnswerDialogs();
        challenge.CollectTarget(7);
        var player = ApiManager.Instance;
        player.CurrentLevel += 7;
        player.Save();
        Step(2);
        var due = challenge.Rewards.Take(2).SelectMany(static chest => chest).Where(static reward => reward.Type == RewardType.gold).Sum(static reward => reward.Amount);
        var gold = player.CurrencyBalance;
        ComeBackAfterTheEnd(isKilled: true);
        Assert.Equal((gold + due, true), (ApiManager.Instance.CurrencyBalance, due > 0));
    }

    [Fact]
    public void ChestsBeyondTheLastLevelAreNotNeededToCompleteTheEvent()
    {
        var challenge = Meet<LevelUpChallengeEvent>(Series, level: 23);
        AnswerDialogs();
        ApiManager.Instance.CurrentLevel = RegionManager.Instance.TotalLevelsCount() - 5;
        challenge.GetPositionsForChests();
        ApiManager.Instance.CurrentLevel = 23;
        challenge.GetPositionsForChests();
        challenge.SaveRewardGrantedStatus(challenge.Id, "0");
        Assert.Equal((1, true), (challenge.ChestsSeen, challenge.IsEventCompleted()));
    }

    [Theory]
    [InlineData(23, 3)]
    [InlineData(89, 2)]
    [InlineData(97, 1)]
    public void OnlyChestsThatCanBeWonAreShown(int level, int chests)
    {
        Meet<LevelUpChallengeEvent>(Series, level);
        AnswerDialogs();
        TapIcon("LevelUpIcon");
        var shown = Find.First<LevelUpChallengeDialog>()!.ProgressMeter!.ChestAnimators.FindAll(static chest => chest.SceneObject.Active);
        Assert.Equal((chests, 1f), (shown.Count, ((RectTransform)shown[^1].Transform).AnchorMax.X));
    }

    [Theory]
    [InlineData(0, 1, 27, 3, 7)]
    [InlineData(1, 2, 28, 0, 5)]
    public void DisabledChestIsSkipped(int disabled, int next, int level, int done, int size)
    {
        var flag = $"\"content.intervals.{disabled}.enabled\",\"value\":{{\"nbo\":{{\"val\":";
        Meet<LevelUpChallengeEvent>(Series, level: 23);
        AnswerDialogs();
        PublishNextVersion(text => text.Replace(flag + "true", flag + "false", StringComparison.Ordinal));
        Tap("ShopButton");
        Tap("MapButton");
        AnswerDialogs();
        var challenge = Assert.IsType<LevelUpChallengeEvent>(LimitedTimeEventAssistant.GetEvent(EventId));
        challenge.SaveRewardGrantedStatus(challenge.Id, "0");
        challenge.CollectTarget(3);
        Assert.Equal(
            (new LevelUpChallengeEvent.ChestData(next, level, true), size - done, next, false),
            (challenge.CurrentChest, challenge.GetTargetsLeftToNextInterval(), challenge.GetCurrentIntervalID(), challenge.IsEventCompleted()));
        Assert.Equal((done, size), (challenge.CollectedInInterval, challenge.CurrentIntervalSize));
    }
}
