using System.Collections.Generic;

namespace Game;

/// <summary>One thing that a player is given.</summary>
/// <param name="Id">Which one, where the type alone does not say: a style of the mascot, for example.</param>
public record RewardData(RewardType Type = RewardType.TOTAL, int Amount = 0, string? Id = null)
{
    /// <summary>Its amount is minutes.</summary>
    public static bool IsTimeBasedReward(RewardType type) => type == RewardType.unlimited_lives;

    public override string ToString() =>
        $"RewardType: {Type} Amount: {Amount}" + (string.IsNullOrEmpty(Id) ? "" : $" Id: {Id}");

    /// <summary>What a chest holds, to be shown before it is opened.</summary>
    /// <param name="LocalizedName">Empty for the name of the chest.</param>
    public readonly record struct RewardSet(IReadOnlyList<RewardData> Rewards, string LocalizedName, RewardVisual Visual);
}

/// <summary>Rewards that are shown as one chest.</summary>
/// <param name="IsValueChest">The chest has a look of its own.</param>
public record RewardPack(List<RewardData> Rewards, RewardVisual Visual = RewardVisual.bronze_chest, bool IsValueChest = false);
