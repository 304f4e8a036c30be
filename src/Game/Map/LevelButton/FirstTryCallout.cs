using SharedCore.InspectorComparors;

namespace Game;

/// <summary>What a level button says of the first-try multiplier.</summary>
internal static class FirstTryCallout
{
    /// <param name="mayBeSeen">Not while the player has yet to see that the level has changed.</param>
    /// <param name="condition">Shows it when the multiplier is worth a word.</param>
    /// <param name="disabler">Hides it.</param>
    public static void Update(bool mayBeSeen, IntInspectorComparor? condition, MessengerListener? disabler)
    {
        if (mayBeSeen && condition != null)
            condition.ExecuteComparisonsAndCallbacks();
        else if (!mayBeSeen && disabler != null)
            disabler.DoDeactivateGameObjects();
    }
}
