namespace Game;

/// <summary>Marks a place that a region's path goes through.</summary>
public sealed class MapLevelButton : Component
{
    public static readonly IReadOnlyDictionary<RewardVisual, State> RewardVisualToChestState = new Dictionary<RewardVisual, State>
    {
        [RewardVisual.bronze_chest] = State.CHEST_BRONZE,
        [RewardVisual.silver_chest] = State.CHEST_SILVER,
        [RewardVisual.gold_chest] = State.CHEST_GOLD,
    };

    public enum State
    {
        NONE,
        LOCKED,
        ACTIVE,
        UNLOCKED,
        UNLOCKED_GOLD,
        CHALLENGE,
        CHEST_BRONZE,
        CHEST_SILVER,
        CHEST_GOLD,
        ACTIVE_STREAK,
    }
}
