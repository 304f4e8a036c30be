namespace Game;

/// <summary>The prize of a threshold is owed by the same save that marks it as claimed.</summary>
public sealed partial class LongFormEvent
{
    /// <returns>What to show, and what to pay when it has been seen; none when there is nothing to claim.</returns>
    public (ThresholdData Threshold, Debt Debt)? Claim()
    {
        var id = CurrentProgress.CurrentThresholdUI;
        if (GetThresholdData(id) is not { } threshold || !IsClaimable)
            return null;
        var rewards = threshold.Rewards;
        Report(EventActionType.Collect, id, rewards);
        var debt = RewardAssistant.Instance.Owe(rewards);
        OnClaimRewardsForCurrentThresholdUI();
        return (threshold, debt);
    }
}
