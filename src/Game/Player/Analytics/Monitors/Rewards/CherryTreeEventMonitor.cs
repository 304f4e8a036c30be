namespace Game;

/// <param name="HarvestCount">Today's.</param>
/// <param name="Rewards">What comes beside the cherries.</param>
public sealed record CherryTreeEventArgs(int HarvestCount, int CherriesHarvested, IEnumerable<RewardData>? Rewards = null) : AnalyticsEventArgs;

/// <summary>The tree is harvested.</summary>
public sealed class CherryTreeEventMonitor() : GlimmerholdEventMonitor<CherryTreeEventArgs>(105, "cherry_tree")
{
    protected override void Describe()
    {
        ActionType = EventActionType.Collect;
        AddRewardData(EventArgs.Rewards);
        Increment(RewardType.cherry, EventArgs.CherriesHarvested);
    }
}
