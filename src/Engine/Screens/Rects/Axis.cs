namespace Engine;

/// <summary>Also the index of the matching part of a vector.</summary>
public enum Axis
{
    Horizontal,
    Vertical,
}

public enum Edge
{
    Left,
    Bottom,
    Right,
    Top,
}
