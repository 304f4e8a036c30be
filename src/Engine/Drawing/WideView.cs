using System;
using System.Numerics;

namespace Engine;

/// <summary>What a window that is wider than the screen shows of the world, in world units.</summary>
/// <param name="Window">All of it.</param>
/// <param name="Screen">The part in its middle where the game is played.</param>
internal readonly record struct WideView(Rect Window, Rect Screen)
{
    /// <summary>A page that slides takes its part of the window along, up to where its neighbour's begins.</summary>
    /// <param name="place">Takes the page to the world.</param>
    public WideView Around(Rect page, in Matrix4x4 place)
    {
        var step = Vector2.Transform(page.Center, place).X - Screen.Center.X;
        return new WideView(Window with { X = Window.X + step }, Screen with { X = Screen.X + step });
    }

    /// <summary>
    /// The same rectangle, but where it touches a side of the screen it goes on to the window's. One that is as wide as the
    /// screen does so wherever its page slides. What is turned stays as it is.
    /// </summary>
    /// <param name="place">From its own space to the world.</param>
    public Rect Extend(Rect area, in Matrix4x4 place)
    {
        if (Math.Abs(place.M12) > Math.Abs(place.M11) * 1e-4f)
            return area;
        var nearly = Screen.Width / 500;
        var (left, right) = (Vector2.Transform(area.Min, place).X, Vector2.Transform(area.Max, place).X);
        if (Math.Abs(right - left - Screen.Width) < nearly)
            (left, right) = (Screen.X, Screen.Right);
        var (before, after) = (
            Math.Abs(left - Screen.X) < nearly ? (left - Window.X) / place.M11 : 0,
            Math.Abs(right - Screen.Right) < nearly ? (Window.Right - right) / place.M11 : 0);
        return area with { X = area.X - before, Width = area.Width + before + after };
    }
}
