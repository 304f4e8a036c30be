namespace Engine;

/// <summary>Walks over what lies on a canvas, each object before those below it.</summary>
internal static class SheetPainter
{
    private const float Invisible = 1 / 512f;

    public static void Draw(Canvas canvas, Painter painter) => Draw(canvas.Transform, canvas, painter, AlphaAbove(canvas));

    private static void Draw(Transform node, Canvas sheet, Painter painter, float alpha)
    {
        Graphic? graphic = null;
        IMask? mask = null;
        var contentAlpha = 1f;
        foreach (var component in node.SceneObject.Components)
        {
            if (!component.Enabled && component is not Canvas)
                continue;
            switch (component)
            {
                case CanvasGroup group:
                    alpha = group.IgnoresParents ? group.Alpha : alpha * group.Alpha;
                    break;
                case Canvas canvas when !ReferenceEquals(canvas, sheet):
                    if (!canvas.Enabled || canvas.SortsItself)
                        return;
                    break;
                case Graphic found:
                    graphic = found;
                    break;
                case IMask found:
                    mask = found;
                    break;
                case Control control:
                    contentAlpha = control.ContentAlpha;
                    break;
            }
        }

        if (alpha < Invisible)
            return;
        if (!ReferenceEquals(graphic, null) && (mask == null || mask.ShowsGraphic))
            graphic.Draw(painter, alpha);
        if (node.ChildCount == 0)
            return;
        mask?.Begin(painter);
        foreach (var child in node.Children)
        {
            if (child.SceneObject.Active)
                Draw(child, sheet, painter, alpha * contentAlpha);
        }

        mask?.End(painter);
    }

    /// <summary>A canvas with its own order still fades with the groups around it.</summary>
    private static float AlphaAbove(Canvas canvas)
    {
        var alpha = 1f;
        for (var node = canvas.Transform.ParentOrNull; !ReferenceEquals(node, null); node = node.ParentOrNull)
        {
            foreach (var component in node.SceneObject.Components)
            {
                if (component is not CanvasGroup { Enabled: true } group)
                    continue;
                alpha *= group.Alpha;
                if (group.IgnoresParents)
                    return alpha;
            }
        }

        return alpha;
    }
}
