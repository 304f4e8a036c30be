using CostType = Game.LevelPassOfferDisplayClient.OfferData.CostType;

namespace Game;

/// <param name="PrizeWheelTier">From 0; analysts count from 1.</param>
/// <param name="PrizeWheelType">The version of the wheel.</param>
public sealed record PrizeWheelEventArgs(
    EventActionType ActionType, CostType CostType, int? CostAmount, int? PrizeWheelTier, int GoldJackpotGoldAmount, int DayCounter,
    int PrizeWheelType, IEnumerable<RewardData>? Rewards = null) : AnalyticsEventArgs;

/// <summary>The wheel is spun, or its prize taken. The price counts at the start.</summary>
public sealed class PrizeWheelEventMonitor() : GlimmerholdEventMonitor<PrizeWheelEventArgs>(129, "prize_wheel")
{
    protected override void Describe()
    {
        ActionType = EventArgs.ActionType;
        AddRewardData(EventArgs.Rewards);
        if (EventArgs is { ActionType: EventActionType.Start, CostType: CostType.gold })
            Increment(RewardType.gold, -EventArgs.CostAmount);
    }
}
