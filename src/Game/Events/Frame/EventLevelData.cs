namespace Game;

/// <summary>One level of an event.</summary>
/// <param name="Key">The path of its file in the event's content; in a tournament the number of a level of the map.</param>
/// <param name="Config">Holds the file.</param>
/// <param name="binaryName">For the log.</param>
public sealed record EventLevelData(string Key, KZBaseGameEvent? Config = null, string binaryName = "");

/// <summary>An event that tells the player in a screen of its own that no moves are left.</summary>
public interface IOutOfMovesSkin
{
    AssetByGuidBundleReference GetOomSureUI();
}
