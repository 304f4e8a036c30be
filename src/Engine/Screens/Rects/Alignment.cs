using System.Numerics;

namespace Engine;

/// <summary>Where something stands in a space that is larger than it.</summary>
public enum Alignment
{
    Center,
    Left,
    Right,
    Top,
    TopLeft,
    TopRight,
    Bottom,
    BottomLeft,
    BottomRight,
}

public static class Alignments
{
    /// <summary>From 0, 0 at the lower left to 1, 1.</summary>
    public static Vector2 Place(this Alignment alignment)
    {
        var x = alignment switch
        {
            Alignment.Left or Alignment.TopLeft or Alignment.BottomLeft => 0,
            Alignment.Right or Alignment.TopRight or Alignment.BottomRight => 1,
            _ => 0.5f,
        };
        var y = alignment switch
        {
            Alignment.Bottom or Alignment.BottomLeft or Alignment.BottomRight => 0,
            Alignment.Top or Alignment.TopLeft or Alignment.TopRight => 1,
            _ => 0.5f,
        };
        return new Vector2(x, y);
    }
}
