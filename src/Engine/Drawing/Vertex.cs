using System.Numerics;
using System.Runtime.InteropServices;

namespace Engine;

/// <summary>A corner in world space. Colours are packed by <see cref="Color.Packed"/>.</summary>
[StructLayout(LayoutKind.Sequential, Pack = 4)]
public struct Vertex(Vector3 position, Vector2 uv, uint color, uint second = 0, Vector2 data = default)
{
    public Vector3 Position = position;
    public Vector2 Uv = uv;
    public uint Color = color;

    /// <summary>A second colour for shaders that want one; text takes it for its outline.</summary>
    public uint Second = second;

    /// <summary>Two numbers for shaders that want them; text takes them for softness and outline width.</summary>
    public Vector2 Data = data;
}
