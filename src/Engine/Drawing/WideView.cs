using System;
using System.Numerics;

namespace Engine;

/// <summary>What a window that is wider than the screen shows of the world, in world units.</summary>
/// <param name="Window">All of it.</param>
/// <param name="Screen">The part in its middle where the game is played.</param>
internal readonly record struct WideView(Rect Window, Rect Screen)
{
    /// <summary>
    /// What lies beside a page that slides in does not slide along, or it would pass over its neighbour: it appears where
    /// it belongs while the page arrives.
    /// </summary>
    /// <param name="place">Takes the page to the world; then, to where it will stand.</param>
    /// <returns>How much of it can be seen, from 0 to 1.</returns>
    public float Settle(Rect page, ref Matrix4x4 place)
    {
        var missing = Screen.Center.X - Vector2.Transform(page.Center, place).X;
        place.M41 += missing;
        return Math.Clamp(1 - (Math.Abs(missing) * 5 / Screen.Width), 0, 1);
    }

    /// <summary>The same rectangle, but where it touches a side of the screen it goes on to the window's. What is turned stays as it is.</summary>
    /// <param name="place">From its own space to the world.</param>
    public Rect Extend(Rect area, in Matrix4x4 place)
    {
        if (Math.Abs(place.M12) > Math.Abs(place.M11) * 1e-4f)
            return area;
        var nearly = Screen.Width / 500;
        var (left, right) = (Vector2.Transform(area.Min, place).X, Vector2.Transform(area.Max, place).X);
        var (before, after) = (
            Math.Abs(left - Screen.X) < nearly ? (left - Window.X) / place.M11 : 0,
            Math.Abs(right - Screen.Right) < nearly ? (Window.Right - right) / place.M11 : 0);
        return area with { X = area.X - before, Width = area.Width + before + after };
    }
}
