namespace Game;

public sealed record PrizeBoxEventArgs(PrizeBox.Type PrizeType, IEnumerable<RewardData>? Rewards, int CherryCost, PrizeBox.PrizeBoxSource PrizeBoxSource)
    : AnalyticsEventArgs;

/// <summary>A box is bought. Cherries in it are set off against its price.</summary>
public sealed class PrizeBoxEventMonitor() : GlimmerholdEventMonitor<PrizeBoxEventArgs>(106, "prize_box")
{
    public int PrizeBoxCode => (int)EventArgs.PrizeType + 1;

    protected override void Describe()
    {
        ActionType = EventActionType.Buy;
        AddRewardData(EventArgs.Rewards);
        Increment(RewardType.cherry, -EventArgs.CherryCost);
    }
}
