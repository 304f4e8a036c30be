using System.Numerics;

namespace Engine;

/// <summary>The look of a kind of text, named once for the whole game.</summary>
public sealed class TextStyle : DataAsset
{
    internal static readonly TextStyle Plain = new();

    public Font? Font { get; set; }

    public float Size { get; set; } = 40;

    public Color Color { get; set; } = Color.White;

    public float LineSpacing { get; set; } = 1;

    /// <summary>In units of the canvas.</summary>
    public float Outline { get; set; }

    public Color OutlineColor { get; set; } = Color.Black;

    public Vector2 Shadow { get; set; }

    public Color ShadowColor { get; set; } = Color.Clear;
}
