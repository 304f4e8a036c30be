using System;
using System.Collections.Concurrent;
using Engine;
using Raylib_cs;

namespace Desktop.Graphics;

/// <summary>
/// The graphics card's copy of a texture. It goes with the texture: when that is freed, or when nobody holds it any more.
/// </summary>
internal sealed unsafe class DeviceTexture
{
    private const int WrapAcross = 0x2802;
    private const int WrapDown = 0x2803;
    private const int FilterFar = 0x2801;
    private const int FilterNear = 0x2800;
    private const int Repeat = 0x2901;
    private const int ClampToEdge = 0x812F;
    private const int Nearest = 0x2600;
    private const int Smooth = 0x2601;

    // The collector runs on its own thread, where the graphics card cannot be reached.
    private static readonly ConcurrentQueue<(uint Texture, uint Framebuffer)> Abandoned = new();

    private readonly long size;
    private TextureWrap? wrap;
    private TextureFilter? filter;

    public DeviceTexture(Texture source)
    {
        using var pixels = source.TakePixels();
        fixed (byte* start = pixels == null ? default : pixels.Bytes)
            Id = Rlgl.LoadTexture(start, source.Width, source.Height, FormOf(source), 1);
        size = (long)source.Width * source.Height * source.BytesPerPixel;
        GC.AddMemoryPressure(size);
        if (source is RenderTexture)
        {
            Framebuffer = Rlgl.LoadFramebuffer();
            Rlgl.FramebufferAttach(Framebuffer, Id, FramebufferAttachType.ColorChannel0, FramebufferAttachTextureType.Texture2D, 0);
        }
    }

    ~DeviceTexture()
    {
        Abandoned.Enqueue((Id, Framebuffer));
        GC.RemoveMemoryPressure(size);
    }

    public uint Id { get; }

    /// <summary>Zero for textures that nobody can draw into.</summary>
    public uint Framebuffer { get; }

    public static PixelFormat FormOf(Texture source) =>
        source.BytesPerPixel == 1 ? PixelFormat.UncompressedGrayscale : PixelFormat.UncompressedR8G8B8A8;

    public static void FreeAbandoned()
    {
        while (Abandoned.TryDequeue(out var gone))
            Free(gone.Texture, gone.Framebuffer);
    }

    public void Free()
    {
        GC.SuppressFinalize(this);
        GC.RemoveMemoryPressure(size);
        Free(Id, Framebuffer);
    }

    /// <summary>Brings the copy up to date with what the texture has become.</summary>
    public void Update(Texture source)
    {
        using var pixels = source.TakePixels();
        if (pixels != null)
        {
            fixed (byte* start = pixels.Bytes)
                Rlgl.UpdateTexture(Id, 0, 0, source.Width, source.Height, FormOf(source), start);
        }

        if (wrap != source.Wrap)
        {
            wrap = source.Wrap;
            var value = wrap == TextureWrap.Repeat ? Repeat : ClampToEdge;
            Rlgl.TextureParameters(Id, WrapAcross, value);
            Rlgl.TextureParameters(Id, WrapDown, value);
        }

        if (filter != source.Filter)
        {
            filter = source.Filter;
            var value = filter == TextureFilter.Point ? Nearest : Smooth;
            Rlgl.TextureParameters(Id, FilterFar, value);
            Rlgl.TextureParameters(Id, FilterNear, value);
        }
    }

    private static void Free(uint texture, uint framebuffer)
    {
        if (framebuffer != 0)
            Rlgl.UnloadFramebuffer(framebuffer);
        Rlgl.UnloadTexture(texture);
    }
}
