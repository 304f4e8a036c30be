using SharedCore;

namespace Game;

/// <summary>Where features say what the player has done.</summary>
public static class AnalyticsAssistant
{
    /// <summary>For those who turn what happened into events for the server.</summary>
    public static readonly EventKey<AnalyticsRecord> Recorded = new("AnalyticsAssistant.Recorded");

    public static void Record(AnalyticsRecord happening) => Recorded.Broadcast(happening);
}

public enum EventActionType
{
    Unknown,
    Start,
    End,
    Refill,
    Buy,
    Consume,
    Collect,
    Request,
    Login,
    View,
    InfoReceive,
}

public abstract record AnalyticsRecord(EventActionType EventActionType);

/// <summary>A booster was bought, or spent: then it has neither count nor price.</summary>
public sealed record BoostEventArgs(EventActionType EventActionType, Boost.Type BoostType, int Count = -1, int Price = -1)
    : AnalyticsRecord(EventActionType);

/// <summary>An attempt at a level. Its start and its end are both announced when it begins.</summary>
public sealed record LevelEventArgs(EventActionType EventActionType, LevelProfile LevelData) : AnalyticsRecord(EventActionType);
