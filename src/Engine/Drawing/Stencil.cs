using System.Numerics;

namespace Engine;

/// <summary>A picture that lets through what is drawn under it: as much as it is opaque there, and nothing outside.</summary>
public sealed class Stencil
{
    public required Texture Texture { get; set; }

    /// <summary>The part of the texture, from 0 to 1, with y downwards.</summary>
    public Rect Area { get; set; }

    /// <summary>Takes the world to where the picture goes from 0, 0 at its lower left to 1, 1.</summary>
    public Matrix4x4 FromWorld { get; set; }
}
