namespace Tessary.Utils;

/// <summary>The eight directions from a cell. Up is +y, right is +x.</summary>
public enum Side
{
    Null,
    Top,
    Bottom,
    Right,
    Left,
    TopRight,
    TopLeft,
    BottomRight,
    BottomLeft,
}
