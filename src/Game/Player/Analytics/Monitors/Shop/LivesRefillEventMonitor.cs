namespace Game;

/// <summary>The lives are filled up for gold. Register it before they are granted: it counts those that are missing.</summary>
public sealed class LivesRefillEventMonitor() : GlimmerholdEventMonitor(102, "life")
{
    public const int LivesPlanId = 1;

    protected override void Describe()
    {
        ActionType = EventActionType.Refill;
        Increment(RewardType.gold, -GH.Config.Instance.itemPrices.life_refill);
        Increment(RewardType.life, Math.Max(ApiManager.MaxLives - ApiManager.Instance.Lives, 0));
    }
}
