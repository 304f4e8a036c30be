namespace Game;

/// <summary>What the rewards of a level are multiplied by. A service of this type comes with the first-try multiplier.</summary>
public interface IRewardMultipliers
{
    /// <summary>For levels won at the first try, as it stood when the level began.</summary>
    int CachedMultiplier { get; }

    /// <returns>0 when no running feature has a value of this type.</returns>
    float GetBuffableValue(RewardType type, bool withBuffs);
}
