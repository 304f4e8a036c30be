namespace Game;

public sealed record RewardPreviewEventMonitorEventArgs(int? GameEventId, RewardPreviewEventMonitor.RewardSource RewardSource) : AnalyticsEventArgs;

/// <summary>The player looks into a chest that is still to be won.</summary>
public sealed class RewardPreviewEventMonitor() : GlimmerholdEventMonitor<RewardPreviewEventMonitorEventArgs>(122, "RewardPreview")
{
    public enum RewardSource
    {
        Undefined,
        PrizeBox,
        LevelPassOffer,
        TravelingTrader,
        MultiSaleOfferIncentive,
        Tournament,
        LevelUpChallenge,
        CherryModule,
        Challenge,
    }
}
