namespace Game;

/// <summary>What the mascot's screen has for the player. Without a service of this type it is locked.</summary>
public interface IWardrobe
{
    bool IsUnlocked { get; }

    int UnlockLevel { get; }

    bool IsUpgradeClaimable { get; }

    bool AnyNewStyles { get; }

    bool IsAnyStyleAvailableForPurchase { get; }
}
