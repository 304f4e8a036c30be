namespace Game;

/// <summary>Rewards that are shown as one chest.</summary>
public class RewardPack()
{
    public List<RewardData> Rewards = [];

    /// <summary>The chest has a look of its own.</summary>
    public bool IsValueChest;

    public RewardVisual Visual;

    public RewardPack(List<RewardData> rewards, RewardVisual visual = RewardVisual.bronze_chest, bool isValueChest = false) : this() =>
        (Rewards, Visual, IsValueChest) = (rewards, visual, isValueChest);

    public override string ToString() =>
        nameof(RewardPack) + string.Concat(Rewards.Select(reward => $"{reward} IsValueChest {IsValueChest} Visual {Visual}"));
}
