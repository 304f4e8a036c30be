namespace Game;

/// <summary>What a level asks of the storm that the mascot sends over its board.</summary>
public interface ISuperStorm
{
    static ISuperStorm? Current => ServiceLocator.Find<ISuperStorm>();

    /// <summary>The level from which the player has it, together with the mascot's styles.</summary>
    int UnlockLevel { get; }

    /// <summary>It is charged, and comes with the next level.</summary>
    bool IsSuperStormActive { get; }

    /// <summary>The player has it, and has not been told.</summary>
    bool IsNeedToDisplaySuperStormAbilityTutorial { get; }

    void MarkSuperStormAbilityTutorialDisplayed();

    /// <summary>Runs <see cref="SessionAssistant.FinishSuperStormStep"/> after each change of the board.</summary>
    IEnumerator<Wait> ActivateSuperStorm();
}
