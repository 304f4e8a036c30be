using static Game.ActivityRewardEventMonitor;

namespace Game;

/// <summary>A sale names its ids and the gold, a tale its rewards and the chapter.</summary>
public sealed record ActivityRewardEventActionEventArgs(
    EventActionType ActionType, ActivityBasedRewardSource RewardSource, int? SaleEventId = null, int? TierId = null, Guid? PackageId = null,
    int? GoldChange = null, IEnumerable<RewardData>? Rewards = null, int TaleId = 0, int ChapterId = 0) : AnalyticsEventArgs
{
    public string? TaleChapterId => RewardSource == ActivityBasedRewardSource.Tale ? $"{TaleId}-{ChapterId}" : null;
}

/// <summary>A sale delivers its daily share, or a tale's chapter its reward.</summary>
public sealed class ActivityRewardEventMonitor() : GlimmerholdEventMonitor<ActivityRewardEventActionEventArgs>(121, "ActivityReward")
{
    public enum ActivityBasedRewardSource
    {
        DripSale = 1,
        Tale,
    }

    protected override void Describe()
    {
        Increment(RewardType.gold, EventArgs.GoldChange);
        AddRewardData(EventArgs.Rewards);
    }
}
