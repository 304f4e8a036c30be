namespace Game;

/// <summary>In a wide window the region of the map, or of the level, goes on beside the game.</summary>
internal static class RegionSurroundings
{
    private static Texture? made;
    private static int madeFor;

    public static void Show(RegionManager.RegionDefinition region)
    {
        // Maps of events have no such picture, and lie in the region from which the player has come.
        if (region.Metadata == null || (made != null && madeFor == region.Id && World.Current.Screen.Surroundings == made))
            return;
        if (region.Metadata.ThumbnailJpegBytes is FileAsset picture && Texture.Decode(picture.Bytes) is Texture landscape)
            (madeFor, made) = (region.Id, World.Current.Screen.Surroundings = landscape.Blur(112, 40));
    }
}
