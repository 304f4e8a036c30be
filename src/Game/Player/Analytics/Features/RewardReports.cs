namespace Game;

/// <summary>What analytics read from the first-try multiplier's service.</summary>
public interface IMultiplierReport
{
    int CurrentMultiplier { get; }
}

/// <summary>What analytics read from the prize wheel's service.</summary>
public interface IPrizeWheelReport
{
    int GetFreeWheelTierUpgradeLevel();
}
