namespace Game;

/// <summary>The stories between the levels. A service of this type is there while they are switched on.</summary>
public interface ITales
{
    /// <summary>The player's newest level is the one whose win opens them.</summary>
    bool IsOneLevelBeforeUnlock { get; }
}
