using EventBase = Game.LimitedTimeEventAssistant.EventBase;

namespace Game;

/// <summary>The map of a <see cref="SkinnableCloudyClimbEvent"/>. Only the level that comes next can be played.</summary>
public sealed class SCCMapUI : EventPathScreen
{
    private const float TimeBeforeOffers = 0.55f;

    /// <summary>All that a climb brings lies in one chest.</summary>
    private const int TheChest = 0;

    public float WaitBeforeGrantFinalPrize;
    public float WaitBeforeShowCloudyClimbProgressResetDialog = 0.5f;

    protected override EventBase? ShownEvent => CurrentEvent;

    [Runtime]
    private SkinnableCloudyClimbEvent? CurrentEvent { get; set; }

    private bool IsChestReady => CurrentEvent!.GetRewardClaimedStatus(TheChest) == LTLE.LTLERewardState.UNLOCKED;

    public override void ShowScreen(object?[] input)
    {
        CurrentEvent = input.FirstOrDefault() as SkinnableCloudyClimbEvent;
        if (CurrentEvent == null)
            Log.Error("Can't cast input parameter into SkinnableCloudyClimbEvent");
    }

    protected override bool IsOpen(int level) => level == CurrentLevel;

    protected override void Rest(int level, bool isAfterWin)
    {
        foreach (var node in RewardNodeHolders)
        {
            if (IsAllLevelsCompleted && !IsChestReady)
                node.SetToClaimedIdle();
            else
                node.SetToLockedIdle();
        }

        if (isAfterWin)
            SessionAssistant.CurrentCloudyClimbLevel = 0;
    }

    protected override IEnumerator<Wait> Arrive()
    {
        var hasFallen = SessionAssistant.CurrentCloudyClimbLevel > 1;
        if (hasFallen)
            SessionAssistant.CurrentCloudyClimbLevel = 0;
        if (SessionAssistant.CurrentCloudyClimbLevel < 1)
            CurrentEvent!.ResetEventLevelStars();
        if (hasFallen)
            yield return Wait.For(ShowResetProgressDialog());
        else
            yield return Wait.Seconds(TimeBeforeOffers);
        yield return Wait.For(OpenChests());
        yield return Wait.For(SignalAndWait());
    }

    protected override IEnumerator<Wait> OpenChests()
    {
        if (!IsChestReady)
            yield break;
        RewardNodeHolders.ForEach(static node => node.SetToClaim());
        yield return Wait.Seconds(WaitBeforeGrantFinalPrize);
        yield return Wait.For(OpenChest(PrizeBoxType.PrizeBoxChestGold, CurrentEvent!.GetRewards(TheChest)!, 1, () =>
        {
            CurrentEvent.Award(TheChest);
            RewardNodeHolders.ForEach(static node => node.SetToClaimedIdle());
            SkinnableLimitedTimeLevelEvent.RewardsFinished.Broadcast();
        }));
    }

    private IEnumerator<Wait> ShowResetProgressDialog()
    {
        yield return Wait.Seconds(WaitBeforeShowCloudyClimbProgressResetDialog);
        if (CurrentEvent!.LoadPopup(static skin => skin.MyBundledEventProgressResetPopup) is SceneObject template)
            yield return Wait.For(EventAnnouncementsManager.Until(onClosed => UIAssistant.main.ShowDialog(SCCProgressResetDialog.DialogName, template, onClosed)));
    }
}
