using System;
using System.Numerics;
using Raylib_cs;

namespace Desktop;

/// <summary>
/// Some touchpads press and release a button in the same moment, and the window library then only knows that it is up. But
/// the library also measures how far the mouse is from where a button went down last, and from the window's corner once it
/// is up and the mouse moves on: when that way becomes nothing while no button is down, there was a tap. A second one on the
/// same spot cannot be told from none.
/// </summary>
internal sealed class QuickTap
{
    private static readonly MouseButton[] Buttons = Enum.GetValues<MouseButton>();

    private Vector2 way;
    private bool wasHeld;

    /// <summary>Whether there has been one since the last look.</summary>
    public bool Look()
    {
        var now = Raylib.GetGestureDragVector();
        var isHeld = Array.Exists(Buttons, static button => Raylib.IsMouseButtonDown(button));
        var isTap = now == Vector2.Zero && way != Vector2.Zero && !isHeld && !wasHeld && Raylib.GetMousePosition() != Vector2.Zero;
        (way, wasHeld) = (now, isHeld);
        return isTap;
    }
}
