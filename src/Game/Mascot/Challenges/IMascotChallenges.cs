namespace Game;

/// <summary>What the mascot knows of his challenges. A service of this type comes with them; until then he has none.</summary>
public interface IMascotChallenges
{
    static IMascotChallenges? Current => ServiceLocator.Find<IMascotChallenges>();

    bool IsEnabled { get; }

    bool IsUnlockLevelReached { get; }

    int UnlockLevel { get; }

    bool IsEnabledAndUnlocked { get; }

    /// <summary>Also of challenges that are over.</summary>
    bool IsAnythingCollectable { get; }

    /// <summary>The player would find one in his dialog.</summary>
    bool HasUnseenChallenge { get; }

    /// <summary>There is one that the map can show.</summary>
    bool HasUserFacingChallenge { get; }

    /// <summary>The one on the map has come on by the last level.</summary>
    bool HasProgressed { get; }

    /// <summary>What the one on the map has gained since it was last shown; below 0 when it has begun anew.</summary>
    float CurrentChallengeProgress { get; }

    /// <summary>The challenge that the last level was played for has ended without success, or there was none.</summary>
    bool IsSnapshotChallengeExpired { get; }

    /// <summary>Seconds from the star's impact until the bar moves.</summary>
    float MapProgressBubblePreDelay { get; }
}
