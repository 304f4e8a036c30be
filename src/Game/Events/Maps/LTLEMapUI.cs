using Vandrel.KZ.Tools;

namespace Game;

/// <summary>What a level leaves for the map of its event.</summary>
public static class LTLEMapUI
{
    /// <summary>The event in which the player has come a level further. Its map shows that when it opens, and clears it; others leave it alone.</summary>
    public static int? EventWithProgress { get; set; }

    static LTLEMapUI() => SdkHelper.Ended += () => EventWithProgress = null;

    public static bool PlayProgress => EventWithProgress != null;
}
