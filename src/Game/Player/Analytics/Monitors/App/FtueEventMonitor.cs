namespace Game;

/// <param name="FeatureType">Which tutorial.</param>
public sealed record FtueEventArgs(string FeatureType, EventActionType ActionType, IEnumerable<RewardData>? Rewards = null, int FtueType = 1, int? Level = null)
    : AnalyticsEventArgs;

/// <summary>The tutorial of a feature starts or ends.</summary>
public sealed class FtueEventMonitor() : GlimmerholdEventMonitor<FtueEventArgs>(114, "Ftue")
{
    protected override void Describe()
    {
        ActionType = EventArgs.ActionType;
        AddRewardData(EventArgs.Rewards);
    }
}
