namespace Game;

/// <summary>A live event with levels of its own, which lie on a map of its own.</summary>
public abstract partial class LevelEvent(KZBaseGameEvent gameEvent) : EventBaseAnnouncable(gameEvent)
{
    public override bool ShowMapProgressionAnnouncement => false;

    /// <summary>The level that comes next, from 1.</summary>
    public int CurrentLevel => Player.GetLTLECurrentLevel(Id);

    protected override int DefaultDialogPriority => (int)GetEventType();

    private protected static ApiManager Player => ApiManager.Instance;

    public bool IsAllLevelsCompleted() => Levels.Count < CurrentLevel;

    public bool IsEventActiveUnlockedAndNotComplete() => IsActive && !IsEventCompleted() && IsUnlockLevelMet;

    public override bool LevelIsPartOfEvent(LevelProfile level) => level.LevelEventType == GetEventType();

    public override bool IsEventCompleted() => IsAllClaimed();

    public override bool IsNewThresholdReached() => true;

    public override KeyValuePair<int, List<RewardData>?> GetCurrentRewardPair() => throw new NotImplementedException("It has packs at levels.");

    public override KeyValuePair<int, RewardPack?> GetCurentRewardPackPair() => throw new NotImplementedException("It has packs at levels.");

    public override void ScheduleNotifications(NotificationCollection? bundledNotifications)
    {
        if (!IsEventCompleted())
            base.ScheduleNotifications(bundledNotifications);
    }

    public override void Cleanup()
    {
        base.Cleanup();
        Glimmerhold.OnLevelPassedDetailed -= OnLevelCompleted;
    }

    protected override void OnBuilt()
    {
        base.OnBuilt();
        RestoreRewards();
        SetupLevelPassed();
        Listen(MessengerEvents.DockedEventIcons.OnRequestForDockedEventIcons, TryToInjectDockedEventIcon);
        Listen(LimitedTimeEventAssistant.EventsParsed, TryToInjectDockedEventIcon);
    }

    protected virtual void SetupLevelPassed() => Glimmerhold.OnLevelPassedDetailed += OnLevelCompleted;

    protected void LogError(string message) => Log.Error($"[{GetEventType()} {Id}] {message}");
}
