using System;
using System.Globalization;

namespace Engine;

/// <summary>Distances inwards from the four edges of a rectangle.</summary>
public readonly record struct Insets(float Left, float Bottom, float Right, float Top)
{
    public Insets(float all) : this(all, all, all, all) { }

    public float Width => Left + Right;

    public float Height => Bottom + Top;

    /// <summary>Reads "all", "sides ends" or "left bottom right top".</summary>
    public static bool TryParse(string text, out Insets insets)
    {
        insets = default;
        Span<float> numbers = stackalloc float[4];
        var count = 0;
        foreach (var part in text.AsSpan().Split(' '))
        {
            if (text.AsSpan(part).IsEmpty)
                continue;
            if (count == 4 || !float.TryParse(text.AsSpan(part), CultureInfo.InvariantCulture, out numbers[count]))
                return false;
            count++;
        }

        insets = count switch
        {
            1 => new Insets(numbers[0]),
            2 => new Insets(numbers[0], numbers[1], numbers[0], numbers[1]),
            _ => new Insets(numbers[0], numbers[1], numbers[2], numbers[3]),
        };
        return count is 1 or 2 or 4;
    }

    internal float Sum(Axis axis) => axis == Axis.Horizontal ? Width : Height;
}
