using System.Numerics;

namespace Engine;

/// <summary>Cuts off what reaches out of its rectangle, which must stand upright.</summary>
public sealed class RectMask : Component, IMask
{
    bool IMask.ShowsGraphic => true;

    void IMask.Begin(Painter painter) => painter.PushClip(RectTransform.WorldRect);

    void IMask.End(Painter painter) => painter.PopClip();

    bool IMask.Contains(Vector2 local) => RectTransform.Rect.Contains(local);
}
