namespace Game;

/// <summary>In a wide window the region of the map, or of the level, goes on beside the game.</summary>
internal static class RegionSurroundings
{
    private static (ScreenState Screen, int Region) shown;

    public static void Show(RegionManager.RegionDefinition region)
    {
        // Maps of events have no such picture, and lie in the region from which the player has come.
        var place = (World.Current.Screen, region.Id);
        if (shown == place || region.Metadata?.ThumbnailJpegBytes is not FileAsset picture)
            return;
        shown = place;

        // Unpacked on the way, it was the longest step into the map.
        Texture? surroundings = null;
        RegionManager.Instance.AsyncAndContinue(
            () => surroundings = Texture.Decode(picture.Bytes) is Texture landscape ? landscape.Blur(112, 40) : null,
            () =>
            {
                if (shown == place && surroundings != null)
                    place.Screen.Surroundings = surroundings;
            });
    }
}
