namespace Game;

/// <summary>Shows what lies in one of a season's prize boxes.</summary>
public sealed class SeasonalEventStatusDialog : DialogPanel
{
    public PrizeBox.Type type = PrizeBox.Type.SE;
    public List<PrizeBoxRewardCircle> rewardCircles = [];

    protected override void OnEnabled()
    {
        base.OnEnabled();
        foreach (var (index, circle) in rewardCircles.Index())
            circle.SetPrize(SEM.Instance.GetPrize(type == PrizeBox.Type.SE3Star, index + 1));
    }
}
