using static Game.LTLE;

namespace Game;

/// <summary>
/// What its levels bring. A pack is promised in the save that has the win, and paid when the player opens its chest on the map, or
/// else at the next start.
/// </summary>
public abstract partial class LevelEvent
{
    /// <summary>Unlocks a pack with the last level, whatever its number.</summary>
    internal const int WithTheLast = -1;
    private const string RewardUnlockLevelIndexKey = "reached_level_index";

    /// <summary>For each pack the level that unlocks it, or <see cref="WithTheLast"/>.</summary>
    public List<int> RewardsReachedLevelUnlocks { get; } = [];

    /// <summary>The first one that waits to be opened.</summary>
    public RewardPackUnlock? NextClaimableReward => RewardsReachedLevelUnlocks.Index()
        .Where(pack => (CurrentLevel >= pack.Item || IsAllLevelsCompleted()) && GetRewardClaimedStatus(pack.Index) == LTLERewardState.UNLOCKED)
        .Select(pack => new RewardPackUnlock(pack.Item, GetRewards(pack.Index)!, pack.Index))
        .FirstOrDefault();

    public int ClaimedRewardCount => RewardsReachedLevelUnlocks.Index().Count(pack => GetRewardClaimedStatus(pack.Index) == LTLERewardState.AWARDED);

    public List<RewardData>? GetRewards(int index) => Rewards.ElementAtOrDefault(index);

    public LTLERewardState GetRewardClaimedStatus(int rewardId) => Player.GetLTLEClaimState(Id, rewardId);

    /// <summary>Whoever changes it sees to the save.</summary>
    public void SetRewardClaimedStatus(int rewardId, LTLERewardState state) => Player.SetLTLEClaimState(Id, rewardId, state);

    public bool IsAllClaimed() => !Player.GetAnySLTLERewardUnclaimed(Id);

    /// <summary>What the player has coming for a pack; nothing before that is unlocked, and when it has been paid.</summary>
    public Debt DebtOf(int pack) => new(string.Create(CultureInfo.InvariantCulture, $"{Id}{pack}"));

    /// <summary>Hands over a pack whose chest has been opened. Mark and goods are in one save.</summary>
    public void Award(int pack)
    {
        SetRewardClaimedStatus(pack, LTLERewardState.AWARDED);
        DebtOf(pack).Pay();
        Player.SaveLocal(waitForEndOfFrame: true);
    }

    protected override void AdditionalRewardsParsing(LimitedTimeEventAssistant.EventBase eventWithRewards, string rewardsPath, int rewardId) =>
        RewardsReachedLevelUnlocks.Add(eventWithRewards.Setting($"{rewardsPath}.{rewardId}.{RewardUnlockLevelIndexKey}", WithTheLast));

    protected virtual void OnLevelCompleted(LevelProfile level)
    {
        if (!AppliesToLevel(level))
            return;
        foreach (var (pack, unlockedBy) in RewardsReachedLevelUnlocks.Index())
        {
            var isReached = (unlockedBy > WithTheLast && level.level >= unlockedBy) || level.level >= Levels.Count;
            if (isReached && GetRewardClaimedStatus(pack) == LTLERewardState.LOCKED)
                Promise(pack);
        }
    }

    /// <summary>Whoever has no level left to win has won all that there are, also where designers have taken the last one away.</summary>
    protected virtual bool IsEarned(int pack) => IsAllLevelsCompleted();

    protected void PromiseIfEarned(int pack)
    {
        if (IsEarned(pack) && GetRewardClaimedStatus(pack) == LTLERewardState.LOCKED)
            Promise(pack);
    }

    /// <summary>In the save that has the win.</summary>
    protected void Promise(int pack)
    {
        SetRewardClaimedStatus(pack, LTLERewardState.UNLOCKED);
        RewardAssistant.Instance.OverwriteScheduledRewardsRestore(GetRewards(pack), DebtOf(pack).Key);
        ReportReward(GetRewards(pack) ?? [], pack + 1);
    }

    /// <summary>What an earlier run has promised is paid at the start. A new version that comes later finds the chest as it was.</summary>
    private void RestoreRewards()
    {
        // A plain list is one pack, of which nothing more has been said.
        while (RewardsReachedLevelUnlocks.Count < Rewards.Count)
            RewardsReachedLevelUnlocks.Add(WithTheLast);

        // Asking for all of them makes them known: the event is complete when every known one has been awarded.
        foreach (var (pack, _) in Rewards.Index())
        {
            PromiseIfEarned(pack);
            if (GetRewardClaimedStatus(pack) == LTLERewardState.UNLOCKED && (!LimitedTimeEventAssistant.IsEventsParsed || DebtOf(pack).IsPaid))
                SetRewardClaimedStatus(pack, LTLERewardState.AWARDED);
        }
    }

    public sealed record RewardPackUnlock(int ReachedLevelIndex, List<RewardData> Rewards, int Index);
}
