namespace Game;

/// <summary>What is drawn over what, in big steps. Smaller ones are up to each template's own orders.</summary>
public static class GameLayers
{
    /// <summary>Call it once, before the first picture.</summary>
    public static void Define() => SortingLayers.Define(
        "Background",
        "Board",
        "Default",
        "Effects",
        "Boost",
        "Foreground",

        // On its way to a counter, a piece passes over all screens.
        "ChipFlyTargetArea");
}
