namespace Game;

public sealed record LimitedTimeShopActionEventArgs(
    int GameEventId, EventActionType ActionType, LimitedTimeShopActionEventMonitor.EOfferType? OfferType = null, RewardType? TradeRewardType = null,
    int? ChestOfferNumber = null, int? TradeStreak = null, IEnumerable<RewardData>? Rewards = null, int? EventCurrencyChange = null) : AnalyticsEventArgs
{
    /// <summary>Each event has a currency of its own.</summary>
    public int EventCurrencyType => GameEventId;
}

/// <summary>The player looks into the shop of a live event, or trades there.</summary>
public sealed class LimitedTimeShopActionEventMonitor() : GlimmerholdEventMonitor<LimitedTimeShopActionEventArgs>(119, "LimitedTimeShop")
{
    public enum EOfferType
    {
        CHEST = 1,
        TRADE,
    }

    protected override void Describe()
    {
        ActionType = EventArgs.ActionType;
        AddRewardData(EventArgs.Rewards);
    }
}
