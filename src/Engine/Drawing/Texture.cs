namespace Engine;

public enum TextureWrap
{
    Clamp,
    Repeat,
}

public enum TextureFilter
{
    Linear,
    Point,
}

/// <summary>A picture for the graphics card: rows from the top, four bytes a pixel, alpha multiplied in.</summary>
public class Texture : Asset
{
    public Texture(int width, int height, byte[]? pixels = null)
    {
        Width = width;
        Height = height;
        Pixels = pixels;
    }

    public int Width { get; }

    public int Height { get; }

    public TextureWrap Wrap { get; set; }

    public TextureFilter Filter { get; set; }

    /// <summary>The picture in ordinary memory, until it is handed to the graphics card and nobody wants to read it.</summary>
    public byte[]? Pixels { get; internal set; }

    /// <summary>What the graphics device keeps for this texture.</summary>
    internal object? DeviceData { get; set; }

    protected internal override void OnUnloaded()
    {
        if (World.IsRunning)
            World.Current.Platform.Graphics.Free(this);
        Pixels = null;
    }
}
