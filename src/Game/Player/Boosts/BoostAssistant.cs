namespace Game;

/// <summary>What help waits for the next board without the player having chosen it, for those who report on a level.</summary>
public sealed class BoostAssistant : MonoService<BoostAssistant>
{
    private readonly List<RewardData> rewards = [];

    /// <summary>Always the same list: read it before the next call.</summary>
    public List<RewardData> PendingAdditionalBoosts()
    {
        rewards.Clear();
        rewards.AddRange(SunshineStreakEvent.Active?.GetCurrentRewards() ?? []);
        return rewards;
    }

    public int PendingPGBCount() => PendingAdditionalBoosts().Count(static reward => Boost.IsPGBBoost(reward.Type));

    public bool IsBuffActive(RewardType rewardType) => BuffsActiveCount(rewardType) > 0;

    /// <summary>Knows board boosters and extra moves; of everything else there is none.</summary>
    public int BuffsActiveCount(RewardType rewardType)
    {
        if (rewardType == RewardType.moves_additive_instant)
            return SessionAssistant.main == null ? 0 : SessionAssistant.main.CountBuffsActive(rewardType);
        if (!Boost.IsRewardCRB(rewardType))
            return 0;
        return Boost.CRBBag.Count(id => id == rewardType.ToString())
            + Boost.AdditionalBag.Count(addition => addition.BoostReward.Type == rewardType)
            + PendingAdditionalBoosts().Count(reward => reward.Type == rewardType);
    }
}
