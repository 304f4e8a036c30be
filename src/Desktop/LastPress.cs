using System.Numerics;
using Raylib_cs;

namespace Desktop;

/// <summary>
/// Where a mouse button went down last. The window library only knows how things stand when it is asked, and a flick is half
/// over by then, or whole. But it also measures how far the mouse is from where a button went down, and from the window's
/// corner once that is up and the mouse moves on. A second tap on the same spot cannot be told from none.
/// </summary>
internal sealed class LastPress
{
    private const float SamePlace = 0.5f;

    private Vector2 windowSize;

    /// <summary>In window units; the window's corner when the mouse has moved on since.</summary>
    public Vector2 Place { get; private set; }

    /// <summary>Whether there has been another one since the last look.</summary>
    public bool Look()
    {
        // The way is measured in parts of the window, which may have another size by now.
        var size = new Vector2(Raylib.GetScreenWidth(), Raylib.GetScreenHeight());
        var isSameWindow = size == windowSize;
        windowSize = size;

        var before = Place;
        var way = Raylib.GetGestureDragVector();
        Place = way == Vector2.Zero ? Raylib.GetMousePosition() : Raylib.GetTouchPosition(0) - (way * size);
        return isSameWindow && Place.Length() > SamePlace && Vector2.Distance(Place, before) > SamePlace;
    }
}
