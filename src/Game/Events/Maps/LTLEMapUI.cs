namespace Game;

/// <summary>What a level leaves for the map of its event.</summary>
public static class LTLEMapUI
{
    /// <summary>The player has come a level further; the map shows that when it opens, and clears it.</summary>
    public static bool PlayProgress { get; set; }
}
