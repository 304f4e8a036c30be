using System.Numerics;

namespace Engine;

/// <summary>Cuts off what reaches out of its rectangle, which must stand upright.</summary>
public sealed class RectMask : Component, IMask
{
    /// <summary>So much more is cut off at each side, for something that lies over it.</summary>
    public Insets Insets { get; set; }

    bool IMask.ShowsGraphic => true;

    private Rect Shown
    {
        get
        {
            var rect = RectTransform.Rect;
            return new Rect(rect.X + Insets.Left, rect.Y + Insets.Bottom, rect.Width - Insets.Width, rect.Height - Insets.Height);
        }
    }

    void IMask.Begin(Painter painter)
    {
        var shown = Shown;
        var toWorld = RectTransform.LocalToWorld;
        var one = Vector2.Transform(shown.Min, toWorld);
        var other = Vector2.Transform(shown.Max, toWorld);
        painter.PushClip(Rect.Between(Vector2.Min(one, other), Vector2.Max(one, other)));
    }

    void IMask.End(Painter painter) => painter.PopClip();

    bool IMask.Contains(Vector2 local) => Shown.Contains(local);
}
