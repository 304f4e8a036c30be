namespace Game;

/// <summary>What happens before the first move: the board settles, and everything that the player brought along acts.</summary>
public partial class SessionAssistant
{
    /// <summary>Seconds for which the player sees the board before the boosters are offered.</summary>
    public float WaifBeforeShowPgbChallengeDialog = 0.3f;

    private IEnumerator<Wait> PreGameState()
    {
        ShowingWinSequence = false;
        ControlAssistant.main.EnableAllInput(false);
        if (Level.CurrentProgressionType != ProgressionType.SeasonalEvent)
        {
            AudioAssistant.Instance.PlayMusic("Field");
            AudioAssistant.FadeMusicInOut(1, 1);
        }

        if (Level.IsShowPgbSelectionDialog && !Boost.IsAllPGBoostsLocked())
            yield return Wait.For(DoShowPgbSelectionDialog());
        RegisterLevelStartDataAnalytics();
        if (Mirror.ActivateNextMirrors())
            yield return Wait.Seconds(Mirror.WakingTime);
        isPlaying = true;
        yield return Wait.For(TurnState(checkMatches: false, blockInput: false));
        yield return Wait.Seconds(0.1);
        yield return Wait.For(LevelTutorial());

        ControlAssistant.main.EnableAllInput(false);
        yield return Wait.For(ActivateChosenBoosts());
        yield return Wait.For(ApplyPendingBuffs());
        yield return Wait.For(PlaceWonBoosters());
        yield return Wait.For(DoSuperStormActivation());
        yield return Wait.For(DoPostRegularBoostActivations());
        yield return Wait.For(PostTurnState());
        ControlAssistant.main.EnableAllInput(true);
    }

    private IEnumerator<Wait> DoShowPgbSelectionDialog()
    {
        yield return Wait.Seconds(WaifBeforeShowPgbChallengeDialog);
        ControlAssistant.main.EnableUIInput(true);
        ChallengeDetailsDialog.CheckForEventOverrideDialog();
        var dialog = ChallengeDetailsDialog.DetailsDialogName;
        try
        {
            UIAssistant.main.ShowDialog(dialog);

            // It also leaves the screen for the shop, and the level must not begin behind that.
            while (UIAssistant.main.StackContainsDialog(dialog))
                yield return Wait.Frame;
        }
        finally
        {
            // A level that takes this one's place would wait for ever for a dialog that is left over.
            if (UIAssistant.main != null)
                UIAssistant.main.RemoveDialogFromStack(dialog);
        }

        // Before the dialog has gone, or the level could be paused in the frame after it.
        ControlAssistant.main.EnableUIInput(false);
        while (UIAssistant.animationCount > 0)
            yield return Wait.Frame;
    }

    /// <summary>From here on the attempt counts, and has cost a life.</summary>
    private static void RegisterLevelStartDataAnalytics()
    {
        AnalyticsAssistant.Instance.RegisterEventMonitor<LevelEventMonitor>(new LevelEventArgs(EventActionType.Start, LevelEventQuestType.None, LevelProfile.Main!));
        ApiManager.Instance.ConsumeLife();
        ApiManager.Instance.SaveLocal();
        AnalyticsAssistant.Instance.RegisterEventMonitor<LevelEventMonitor>(new LevelEventArgs(EventActionType.End, LevelEventQuestType.None, LevelProfile.Main!));
        GameplayData.Instance.PreGameBoostsUsed = PreGameBoostButton.bag.Count;
        PreGameBoostButton.bag.ForEach(Boost.RegisterPGBConsumedAnalyticsMonitor);
    }
}
