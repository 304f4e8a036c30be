using System;
using System.Collections.Generic;
using System.Numerics;
using System.Runtime.InteropServices;

namespace Engine;

/// <summary>The way that the object has come, fading behind it. The right end of its picture is at the object.</summary>
public sealed class TrailRenderer : Renderer
{
    private readonly List<(Vector3 Place, double Time)> way = [];
    private readonly List<RibbonPoint> ribbon = [];

    public Sprite? Sprite { get; set; }

    /// <summary>Seconds until a part of the trail is gone.</summary>
    public float Life { get; set; } = 0.5f;

    public float StartWidth { get; set; } = 0.3f;

    public float EndWidth { get; set; }

    /// <summary>At the object.</summary>
    public Color StartColor { get; set; } = Color.White;

    public Color EndColor { get; set; } = new(1, 1, 1, 0);

    /// <summary>How far the object must go before the trail gets another point.</summary>
    public float Step { get; set; } = 0.05f;

    public override Rect Bounds
    {
        get
        {
            var (min, max) = (new Vector2(float.MaxValue), new Vector2(float.MinValue));
            foreach (var (place, _) in way)
            {
                min = Vector2.Min(min, new Vector2(place.X, place.Y));
                max = Vector2.Max(max, new Vector2(place.X, place.Y));
            }

            var width = new Vector2(Math.Max(StartWidth, EndWidth));
            return way.Count == 0 ? default : Rect.Between(min - width, max + width);
        }
    }

    /// <summary>Forgets the way, for an object that is put somewhere else.</summary>
    public void Clear() => way.Clear();

    protected internal override void OnDisabled() => Clear();

    protected internal override void OnLateFrame()
    {
        var gone = way.FindIndex(point => Time.Now - point.Time < Life);
        way.RemoveRange(0, gone < 0 ? way.Count : gone);

        // The last point stays with the object until it is far enough from the one before.
        var here = (Transform.Position, Time.Now);
        if (way.Count < 2 || Vector3.DistanceSquared(way[^2].Place, here.Position) > Step * Step)
            way.Add(here);
        else
            way[^1] = here;
    }

    protected internal override void Draw(Painter painter)
    {
        ribbon.Clear();
        for (var i = way.Count - 1; i >= 0; i--)
        {
            var age = Life <= 0 ? 1 : (float)((Time.Now - way[i].Time) / Life);
            ribbon.Add(new RibbonPoint(
                way[i].Place,
                StartWidth + ((EndWidth - StartWidth) * age),
                Color.Lerp(StartColor, EndColor, age).Packed(),
                1 - age));
        }

        painter.Ribbon(Material, Sprite, CollectionsMarshal.AsSpan(ribbon));
    }
}
