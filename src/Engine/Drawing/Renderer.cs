using System.Numerics;

namespace Engine;

/// <summary>
/// Something that can be seen. Drawn by sorting layer, then by order within it, then the farther first, then as they
/// stand in the tree.
/// </summary>
public abstract class Renderer : Component
{
    /// <summary>One of the names in <see cref="SortingLayers"/>.</summary>
    public string SortingLayer { get; set; } = "Default";

    public int SortingOrder { get; set; }

    /// <summary>None draws plain textures.</summary>
    public Material? Material { get; set; }

    /// <summary>The box around it in world space, for culling and for those who measure.</summary>
    public abstract Rect Bounds { get; }

    protected internal abstract void Draw(Painter painter);
}
