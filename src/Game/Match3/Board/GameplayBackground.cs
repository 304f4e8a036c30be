using Engine;

namespace Game;

/// <summary>Which picture lies behind a level.</summary>
public static class GameplayBackground
{
    private static readonly string[] Pictures = ["dusk", "night", "dawn", "autumn", "winter"];

    /// <param name="backgroundId">As the level names it, from 1; more than there are begin again.</param>
    public static LoadOperation<Sprite> LoadAsync(int backgroundId) =>
        Assets.LoadAsync<Sprite>("backgrounds/" + Pictures[(backgroundId + Pictures.Length - 1) % Pictures.Length]);
}
