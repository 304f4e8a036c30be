using System;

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
public partial class Texture : Asset
{
    private byte[]? pixels;

    public Texture(int width, int height, byte[]? pixels = null)
    {
        Width = width;
        Height = height;
        this.pixels = pixels;
    }

    public int Width { get; }

    public int Height { get; }

    public TextureWrap Wrap { get; set; }

    public TextureFilter Filter { get; set; }

    /// <summary>What the graphics device keeps for this texture.</summary>
    public object? DeviceData { get; set; }

    /// <summary>Hands the picture to the graphics card, once. Ordinary memory lets go of it; <see cref="Read"/> gets it back.</summary>
    public byte[]? TakePixels()
    {
        var taken = pixels;
        pixels = null;
        return taken;
    }

    /// <summary>A copy of the picture. It comes from the graphics card, so not every frame.</summary>
    public byte[] Read()
    {
        var copy = new byte[Width * Height * 4];
        if (pixels != null)
            pixels.CopyTo(copy, 0);
        else
            World.Current.Platform.Graphics.Read(this, copy);
        return copy;
    }

    /// <summary>Replaces the whole picture.</summary>
    public void Write(byte[] picture)
    {
        if (picture.Length != Width * Height * 4)
            throw new ArgumentException($"{Width} x {Height} pixels need {Width * Height * 4} bytes, not {picture.Length}.", nameof(picture));
        pixels = picture;
    }

    protected internal override void OnUnloaded()
    {
        if (World.IsRunning)
            World.Current.Platform.Graphics.Free(this);
        pixels = null;
    }
}
