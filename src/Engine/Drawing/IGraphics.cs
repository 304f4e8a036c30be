using System;
using System.Numerics;

namespace Engine;

/// <summary>The graphics card, as the engine needs it. All calls come from the main thread.</summary>
public interface IGraphics
{
    /// <summary>False spares the world the work of drawing.</summary>
    bool IsSeen => true;

    /// <summary>Draws what a camera sees into its target, or on the screen when it has none.</summary>
    void Draw(in CameraPass pass, Painter painter);

    /// <summary>Reads a picture back, rows from the top.</summary>
    void Read(Texture texture, Span<byte> pixels);

    void Free(Texture texture);
}

/// <summary>Where one camera's triangles go.</summary>
/// <param name="Target">None for the screen.</param>
/// <param name="Viewport">The part of the target, from 0 to 1.</param>
/// <param name="View">From world space to the viewport, from -1 to 1.</param>
/// <param name="Background">None keeps what earlier cameras drew.</param>
public readonly record struct CameraPass(RenderTexture? Target, Rect Viewport, Matrix4x4 View, Color? Background);

/// <summary>Draws nothing, for worlds without a window.</summary>
public sealed class NoGraphics : IGraphics
{
    /// <summary>For a program with frames of its own, which nothing may hold up.</summary>
    public bool IsSeen { get; init; }

    public void Draw(in CameraPass pass, Painter painter) { }

    public void Read(Texture texture, Span<byte> pixels) => pixels.Clear();

    public void Free(Texture texture) { }
}
