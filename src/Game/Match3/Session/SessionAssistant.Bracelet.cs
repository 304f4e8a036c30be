namespace Game;

/// <summary>The charm that a bracelet event collects in this level, whether or not the level asks for it.</summary>
public partial class SessionAssistant
{
    public static CollectionType CurrentBraceletCharmType { get; private set; } = CollectionType.NONE;

    /// <summary>How many of them this attempt has collected.</summary>
    public static int TemporaryCharmCollectionCount { get; set; }

    public void InitializeCharmBraceletCollectionValues()
    {
        var charm = Level.ProgressionIsMainPath() ? ChallengeEventAssistant.ActiveCharmForLevel(LevelNumber) : "";
        CurrentBraceletCharmType = ChallengeEventAssistant.CollectionTypeOf(charm);
        TemporaryCharmCollectionCount = 0;
    }

    /// <summary>Those of a win are on the bracelet already, and what its fireworks bring follows them at once.</summary>
    private void CollectCharms(int count)
    {
        TemporaryCharmCollectionCount += count;
        if (LastLevelAttemptSuccessful)
            ChallengeEventAssistant.AddLateCharms(count);
    }
}
