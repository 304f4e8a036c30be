namespace Game;

/// <summary>What others ask of the cherry tree. Without a service of this type there is none.</summary>
public interface ICherryTree
{
    bool IsUnlocked { get; }

    bool IsHarvestable { get; }

    bool IsInTutorial { get; }

    bool IsNeedToShowTutorial();

    bool GetSeenCallout();

    void SetSeenCallout(bool isSeen);

    /// <summary>In seconds.</summary>
    int GetNextHarvestTime();
}
