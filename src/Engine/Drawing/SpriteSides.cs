using System;
using System.Numerics;

namespace Engine;

/// <summary>
/// How a picture goes on beside the screen, for windows that are wider. It comes in pieces, numbered from the picture's
/// edges outwards, to the left below zero; each is loaded when a window first shows it.
/// </summary>
/// <param name="count">Of the pieces at each side.</param>
/// <param name="read">Gives a piece by its number.</param>
public sealed class SpriteSides(int count, Func<int, Sprite> read)
{
    /// <summary>In art units.</summary>
    public const int PieceWidth = 600;

    private const char Divider = '@';

    // What lies beside the game is quieter than the game: it sinks into this shade, which is full at that distance.
    private const float ShadeDistance = 1.4f;
    private static readonly Vector3 Shade = new(0.4f, 0.47f, 0.55f);

    private readonly Sprite?[] left = new Sprite?[count];
    private readonly Sprite?[] right = new Sprite?[count];

    /// <summary>What a piece is called in its pack.</summary>
    public static string PieceOf(string path, int number) => path + Divider + number;

    public static bool IsPiece(string path) => path.Contains(Divider);

    /// <summary>Begins to load what the window shows, while the picture itself is still on its way.</summary>
    /// <param name="width">Of the window at each side of the screen, in art units.</param>
    internal void Prepare(float width)
    {
        for (var number = 1; number <= count && (number - 1) * PieceWidth < width; number++)
            _ = (Piece(-number), Piece(number));
    }

    /// <param name="size">Of the whole picture, in art units.</param>
    /// <param name="area">Where it lies, in the space that <paramref name="place"/> takes to the world.</param>
    internal void Draw(Painter painter, Material? material, Vector2 size, Rect area, in Matrix4x4 place, uint color)
    {
        if (painter.Wide is not { } wide)
            return;
        var first = painter.VertexCount;
        var reachedSides = painter.ReachesSides;
        painter.ReachesSides = true;
        var scale = area.Size / size;
        var width = PieceWidth * scale.X;
        for (var number = 1; number <= count; number++)
        {
            Add(-number, area.X - (number * width), place);
            Add(number, area.Right + ((number - 1) * width), place);
        }

        painter.ReachesSides = reachedSides;
        var picture = new Quad(area, default, place, 0).Bounds;
        foreach (ref var vertex in painter.Since(first))
        {
            var distance = Math.Max(picture.X - vertex.Position.X, vertex.Position.X - picture.Right);
            vertex.Color = Quieten(vertex.Color, distance / wide.Screen.Width);
        }

        void Add(int number, float start, in Matrix4x4 place)
        {
            var strip = new Quad(area with { X = start, Width = width }, default, place, 0).Bounds;
            if (strip.X >= wide.Window.Right || strip.Right <= wide.Window.X)
                return;
            var piece = Piece(number);
            painter.Sprite(material, piece, Rect.Between(new Vector2(start, area.Y), new Vector2(start, area.Y) + (piece.Size * scale)), place, color);
        }
    }

    /// <param name="distance">In widths of the screen.</param>
    private static uint Quieten(uint color, float distance)
    {
        var light = Vector3.Lerp(Vector3.One, Shade, Math.Clamp(distance / ShadeDistance, 0, 1));
        return (color & 0xFF000000)
            | ((uint)(((color >> 16) & 255) * light.Z) << 16)
            | ((uint)(((color >> 8) & 255) * light.Y) << 8)
            | (uint)((color & 255) * light.X);
    }

    private Sprite Piece(int number)
    {
        ref var piece = ref (number < 0 ? left : right)[Math.Abs(number) - 1];
        if (piece == null)
            piece = read(number);
        return piece;
    }
}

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

    /// <summary>The same rectangle, but where it touches a side of the screen it goes on to the window's.</summary>
    /// <param name="place">From its own space to the world. It must stand upright.</param>
    public Rect Extend(Rect area, in Matrix4x4 place)
    {
        var nearly = Screen.Width / 500;
        var (left, right) = (Vector2.Transform(area.Min, place).X, Vector2.Transform(area.Max, place).X);
        var (before, after) = (
            Math.Abs(left - Screen.X) < nearly ? (left - Window.X) / place.M11 : 0,
            Math.Abs(right - Screen.Right) < nearly ? (Window.Right - right) / place.M11 : 0);
        return area with { X = area.X - before, Width = area.Width + before + after };
    }
}
