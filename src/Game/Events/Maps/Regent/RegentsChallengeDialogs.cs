namespace Game;

/// <summary>Introduces the Regent's challenge; once all levels are won, the reward for all stars.</summary>
public sealed class RegentsChallengeAnnouncementDialog : SLTLEAnnouncementDialog
{
    public List<SceneObject> ActiveOnPerfectedView = [];

    protected override List<RewardData>? CurrentReward => ltle.GetRewards(Is3StarView ? 1 : 0);

    private bool Is3StarView => ltle is LimitedTimeLevelEvent maze && maze.IsAllLevelsCompleted() && maze.Is3StarAvailable();

    protected override void EnterMap()
    {
        // From its own map there is nowhere to go.
        if (Level.CurrentProgressionType != ProgressionType.LimitedTimeEvent)
            SessionAssistant.LoadPlayerToEventMap(ltle);
    }

    protected override void SetTimer()
    {
        base.SetTimer();
        ActiveOnRegularView.SetActive(!IsEventComplete && !Is3StarView);
        ActiveOnPerfectedView.SetActive(!IsEventComplete && Is3StarView);
    }
}

/// <summary>Congratulates on a challenge that is complete.</summary>
public sealed class RegentsChallengeYouDidItDialog : SkinnableDialogParams
{
    [Required]
    public FrameGatedButton LetsGoButton;

    public override void ShowScreen(object?[] input)
    {
        ScreenOnClosed = input.OfType<Action>().FirstOrDefault();
        MakePrimary(LetsGoButton);
    }

    /// <summary>Once more through the maze.</summary>
    [Operation] public void OnLetsGoClicked()
    {
        UIAssistant.main.ShowPreviousDialog();
        if (LimitedTimeEventAssistant.GetFirstActiveEvent(LimitedTimeEventAssistant.EventType.RegentsChallenge) is LevelEvent maze)
            SessionAssistant.LoadPlayerToEventMap(maze);
    }
}
