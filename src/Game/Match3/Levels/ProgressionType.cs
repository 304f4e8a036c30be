namespace Game;

/// <summary>The map or the event that a level belongs to.</summary>
public enum ProgressionType
{
    MainMap,
    SeasonalEvent,
    LimitedTimeEvent,
    CloudyClimb,
    RoyalTournament,
    SkinnableLimitedTimeLevelEvent,
    SkinnableCloudyClimb,
    DailyLevelOffPathEvent,
}
