using Vandrel.KZ.Mediator.Ladders;
using EventType = Game.LimitedTimeEventAssistant.EventType;

namespace Game;

/// <summary>
/// A tournament with a region of its own, in which the player wins levels of the map once more. This file is what a stage
/// brings: crowns, which are the score, and perhaps a scroll.
/// </summary>
public sealed partial class RoyalTournamentEvent(KZBaseGameEvent gameEvent) : LadderTournament<KZRoyalTournament_BucketLadder>(gameEvent)
{
    /// <summary>For what a tale was still owed when the game ended.</summary>
    public const string ScheduleScrollRewardKey = "RoyalTournament.ScheduledScroll";

    private const int _crownsForLevelCompleteDefault = 1;

    private int? _parsedCrownsAwarded;

    /// <summary>Won, and not shown in the region yet.</summary>
    private bool _pendingPostLevelAnimation;

    public static RoyalTournamentEvent? Active => LimitedTimeEventAssistant.GetFirstActiveEvent(EventType.RoyalTournamentEvent) as RoyalTournamentEvent;

    public int BaseCrownsAwarded => _parsedCrownsAwarded ?? _crownsForLevelCompleteDefault;

    /// <summary>With what buffs have added.</summary>
    public int CrownsGrantedForThisLevel => LevelPointsFinal;

    public override bool UsesLeagueSystem => false;

    public override RewardType InstantBuffTypeName => RewardType.crowns_multiplier_instant;

    public override int? DataPointType => 2;

    public override bool ShouldShowAreYouSure => IsEventApplies();

    protected override int LevelPoints => BaseCrownsAwarded;

    private static bool IsPlayingSupportedEventType => LevelProfile.Main is { LevelEventType: EventType.RoyalTournamentEvent };

    public bool IsEventApplies() => IsActive && Level.CurrentProgressionType == ProgressionType.RoyalTournament;

    public override bool LevelIsPartOfEvent(LevelProfile? level) => IsPlayingSupportedEventType;

    public override bool IsEligible() => IsEligibleToDisplay();

    /// <summary>Levels of the map enter nobody who has never been here.</summary>
    public override bool CanMarkEntered() => !EnrollLevelPass || IsPlayingSupportedEventType;

    /// <summary>The first-try multiplier says the same.</summary>
    public override bool CanDisplayBuff(RewardType buff) =>
        buff == InstantBuffTypeName && IsCurrentEvent() && !IsLevelRewardMultiplierApplied && IsEventApplies() && CrownsGrantedForThisLevel > 0;

    public static void GrantCrowns(RewardData crowns)
    {
        if (Active is { } tournament)
            tournament.GrantCrown(crowns.Amount);
        else
            Log.Error("There is no Toyal Tournaments now, but you trying to grand crown,");
    }

    /// <summary>A stage is passed, however many crowns it brings.</summary>
    public void GrantCrown(int amount)
    {
        eventSaveData.LastPassedLevelNum++;
        AddToScore(amount);
    }

    protected override void UpdateTournamentSpecificValues(KZBaseGameEvent gameEvent)
    {
        if (gameEvent.TryGetInt("base_points_award", out var crowns))
            _parsedCrownsAwarded = crowns;
    }

    protected override void OnBuilt()
    {
        base.OnBuilt();
        if (DisplayLevel < 0)
            DisplayLevel = UnlockLevel;
        UpdatedLevelsList();
        InitLeaderboard();
        ResendScoreIfNeeded();
    }

    protected override void AddAllListeners()
    {
        base.AddAllListeners();
        Follow(SessionAssistantEvents.OnLevelStarted, OnLevelStarted);
        Follow(Glimmerhold.OnNewOPELevelPassedEvent_ProgressionType, Bank);
        Follow(LimitedTimeEventAssistant.EventsParsed, TryToInjectDockedEventIcon);
        Follow(MessengerEvents.DockedEventIcons.OnRequestForDockedEventIcons, TryToInjectDockedEventIcon);
        Follow(MessengerEvents.RoyalTournament.SceduleRoyalTournamentOperations, OnSceduleRoyalTournamentOperations);
        Follow(MessengerEvents.RoyalTournament.InjectCrownTargert_Transform, InjectCrownTarget);
        Follow(SessionAssistantEvents.OnGoToMainMap, LeaveRegion);
    }

    protected override void OnUserDataMergeImplementation()
    {
        base.OnUserDataMergeImplementation();
        ResendScoreIfNeeded();
    }

    protected override void OnLevelPassed(bool success)
    {
        base.OnLevelPassed(success);
        if (!success || !IsStageCounted())
        {
            scoreBeforeFlight = null;
            return;
        }

        if (ServiceLocator.Find<IEarnedScrolls>() is { CanGrantRoyalTournamentScroll: true } scrolls)
            scrolls.GrantRoyalTournamentScrolls();
        else
            TalesManager.Events.OnScrollsAmountChanged.Broadcast();
        _pendingPostLevelAnimation = true;
        Messenger.Broadcast(RoyalTournamentStageButton.OnRequestRewardAnimations);
    }

    private void OnLevelStarted()
    {
        ResetBuffs();
        scoreBeforeFlight = IsPlayingSupportedEventType ? eventSaveData.Score : null;
    }

    private bool IsStageCounted() => IsActive && IsUnlockLevelMet && IsPlayingSupportedEventType;

    /// <summary>In the save that has the win: who closes the game while that is celebrated keeps the crowns.</summary>
    private void Bank(ProgressionType progression)
    {
        if (progression != ProgressionType.RoyalTournament || !IsStageCounted())
            return;
        MarkEnteredState();
        RewardAssistant.Instance.GrantReward(new RewardData(RewardType.crown, BaseCrownsAwarded), isSaveToProfile: true);
    }
}
