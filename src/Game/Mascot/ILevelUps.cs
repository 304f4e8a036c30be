namespace Game;

/// <summary>The upgrades that styles bring. A service of this type comes with them; until then nothing on the screens speaks of any.</summary>
public interface ILevelUps
{
    static ILevelUps? Current => ServiceLocator.Find<ILevelUps>();

    /// <summary>How many the player has, and one more.</summary>
    int ReceivedUpgradesForUI { get; }

    bool IsUpgradeClaimable();

    /// <summary>How many styles the next upgrade takes; none is left below 1.</summary>
    int GetCurrentThreshold();

    int GetPreviousThreshold();

    /// <summary>The same as the current one, but for upgrades that only wait to be claimed.</summary>
    int GetNextNotOwnedThreshold();

    void MarkFTUESeen();

    void TryShowFTUE(bool isAfterCollectionsTutorial);
}
