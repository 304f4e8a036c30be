namespace Game;

/// <summary>A booster that acts once, before the first move. It sits on a template that is named like its item.</summary>
public interface IPreGameBoostLogic
{
    /// <summary>One that would find nothing to do stays in the player's stock.</summary>
    bool HasWork => true;

    /// <summary>All that it does; its object is gone afterwards. Whoever runs it pays for it and lets the board settle.</summary>
    IEnumerator<Wait> BoosterRountine();
}
