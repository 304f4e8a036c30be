using static Game.GameEventActionEventMonitor;

namespace Game;

/// <param name="RewardVariant">Which of the event's rewards it is.</param>
public sealed record GameEventActionEventArgs(
    IEnumerable<RewardData>? Rewards, LimitedTimeEventAssistant.EventBase EventData, int? RewardVariant = null,
    RewardSource RewardSource = RewardSource.Earned, int? EventCurrencyChange = null, int? LeagueChange = null, int? PreviousLeague = null) : AnalyticsEventArgs;

/// <summary>A live event gives a reward.</summary>
public sealed class GameEventActionEventMonitor() : GlimmerholdEventMonitor<GameEventActionEventArgs>(107, "game_event")
{
    public enum RewardSource
    {
        Earned = 1,
        RewardedVideo,
    }

    protected override void Describe()
    {
        ActionType = EventActionType.Collect;
        AddRewardData(EventArgs.Rewards);
    }
}
