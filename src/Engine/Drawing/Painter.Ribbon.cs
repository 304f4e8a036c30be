using System;
using System.Numerics;

namespace Engine;

/// <summary>One place along a ribbon.</summary>
/// <param name="Color">As <see cref="Color.Packed"/> makes it.</param>
/// <param name="Along">
/// The column of the picture that is shown at this place, from 0 at its left edge to 1. The picture's top runs along the
/// ribbon's left.
/// </param>
public readonly record struct RibbonPoint(Vector3 Position, float Width, uint Color, float Along);

public sealed partial class Painter
{
    // Limits how far the outer corner of a sharp bend lies from the line.
    private const float LongestMiter = 2;

    /// <summary>A band that faces the viewer and follows the points.</summary>
    public void Ribbon(Material? material, Sprite? sprite, ReadOnlySpan<RibbonPoint> points)
    {
        if (points.Length < 2)
            return;
        var picture = sprite == null ? new Rect(0, 0, 1, 1) : sprite.Area;
        var mesh = Add(material, sprite == null ? null : sprite.Texture, points.Length * 2, (points.Length - 1) * 6);
        var before = Vector2.Zero;
        for (var i = 0; i < points.Length; i++)
        {
            ref readonly var point = ref points[i];
            var after = i + 1 < points.Length ? Direction(point.Position, points[i + 1].Position) : before;
            if (after == Vector2.Zero)
                after = before;
            if (i == 0)
                before = after;

            var middle = before + after;
            middle = middle.LengthSquared() < 1e-6f ? after : Vector2.Normalize(middle);
            var miter = Math.Min(LongestMiter, 1 / Math.Max(0.01f, Vector2.Dot(middle, after)));
            var side = new Vector3(-middle.Y, middle.X, 0) * (point.Width / 2 * miter);
            var along = picture.X + (point.Along * picture.Width);
            mesh.Vertices[i * 2] = new Vertex(point.Position - side, new Vector2(along, picture.Top), point.Color);
            mesh.Vertices[(i * 2) + 1] = new Vertex(point.Position + side, new Vector2(along, picture.Y), point.Color);
            if (i > 0)
            {
                mesh.Triangle((i - 1) * 2, (i * 2) - 2, i * 2, (i * 2) + 1);
                mesh.Triangle(((i - 1) * 2) + 1, (i * 2) - 2, (i * 2) + 1, (i * 2) - 1);
            }

            before = after;
        }
    }

    private static Vector2 Direction(Vector3 from, Vector3 to)
    {
        var way = new Vector2(to.X - from.X, to.Y - from.Y);
        var length = way.Length();
        return length < 1e-6f ? Vector2.Zero : way / length;
    }
}
