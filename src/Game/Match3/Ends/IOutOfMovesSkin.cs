namespace Game;

/// <summary>An event that tells the player in a screen of its own that no moves are left.</summary>
public interface IOutOfMovesSkin
{
    /// <summary>None leaves it to the game's own.</summary>
    AssetByGuidBundleReference? GetOomSureUI();
}
