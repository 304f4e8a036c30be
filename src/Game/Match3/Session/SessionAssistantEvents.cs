namespace Game;

/// <summary>The events that a level broadcasts.</summary>
public static class SessionAssistantEvents
{
    public static readonly EventKey OnLevelStartedEarlyEvent = new("SessionAssistantEvents.OnLevelStartedEarlyEvent");
    public static readonly EventKey OnLevelStarted = new("SessionAssistantEvents.OnLevelStarted");
    public static readonly EventKey<ProgressionType> OnEventLevelStarted_ProgressionType =
        new("SessionAssistantEvents.OnEventLevelStarted_ProgressionType");

    public static readonly EventKey<ProgressionType> OnMaxCompletedLevelStarted = new("SessionAssistantEvents.OnMaxCompletedLevelStarted");

    /// <summary>The boosters are chosen. What is put at stake now is saved together with the life that the attempt costs.</summary>
    public static readonly EventKey AttemptCountsEvent = new("SessionAssistantEvents.AttemptCountsEvent");

    public static readonly EventKey OnGoToMainMap = new("SessionAssistantEvents.OnGoToMainMap");
    public static readonly EventKey OnGoToLTLEMap = new("SessionAssistantEvents.OnGoToLTLEMap");
    public static readonly EventKey OnGoToCloudyClimbMap = new("SessionAssistantEvents.OnGoToCloudyClimbMap");
    public static readonly EventKey OnGoToTales = new("SessionAssistantEvents.OnGoToTales");
    public static readonly EventKey OnReturnToMapFromLevel = new("SessionAssistantEvents.OnReturnToMapFromLevel");
    public static readonly EventKey<int> OnReturnToMapFromSuccessfulLevel =
        new("SessionAssistantEvents.OnReturnToMapFromSuccessfulLevel");

    public static readonly EventKey CallingForCustomInGameTutorial = new("CallingForCustomInGameTutorial");
    public static readonly EventKey<TM.Desc> TransmitCustomTutorial = new("TransmitCustomTutorial");
    public static readonly EventKey CustomTutorialFinished = new("CustomTutorialFinished");

    public static readonly EventKey<Solution> OnMatch3 = new("SessionAssistant.OnMatch3");
    public static readonly EventKey<Solution> OnMatch4 = new("SessionAssistant.OnMatch4");
    public static readonly EventKey<Solution> OnMatch5 = new("SessionAssistant.OnMatch5");
    public static readonly EventKey<Solution> OnMatchTL = new("SessionAssistant.OnMatchTL");
    public static readonly EventKey<Chip> OnEnchantementPotionApplied = new("SessionAssistant.OnEnchantementPotionApplied");

    public static readonly EventKey OnHintStart = new("SessionAssistant.OnHintStart");
    public static readonly EventKey OnHintStop = new("SessionAssistant.OnHintStop");
    public static readonly EventKey OnShuffleStart = new("SessionAssistant.OnShuffleStart");
    public static readonly EventKey OnShuffleStop = new("SessionAssistant.OnShuffleStop");

    public static readonly EventKey<SessionAssistant.GameOverState> WinLossDeterminedEvent =
        new("SessionAssistantEvents.WinLossDeterminedEvent");

    /// <summary>Carries true if the level was won.</summary>
    public static readonly EventKey<bool> LevelEndedEvent = new("SessionAssistant.LevelEndedEvent");

    public static readonly EventKey CheckGamePlayChallengeProgress = new("CheckGamePlayChallengeProgress");
    public static readonly EventKey OutOfMovesEvent = new("SessionAssistantEvents.OutOfMovesEvent");
}
