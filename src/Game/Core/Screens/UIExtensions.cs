using System;
using System.Numerics;
using Engine;

namespace SharedCore.Core;

/// <summary>Moves a scroll view to something in it. The positions are those of <see cref="ScrollView.VerticalPosition"/>.</summary>
public static class UIExtensions
{
    public static void ScrollToTop(this ScrollView scrollRect) => scrollRect.VerticalPosition = 1;

    public static void ScrollToBottom(this ScrollView scrollRect) => scrollRect.VerticalPosition = 0;

    public static void ScrollToTop(this ScrollView scrollRect, RectTransform target) =>
        scrollRect.VerticalPosition = scrollRect.GetScrollPosForTargetTop(target);

    public static void ScrollToCenter(this ScrollView scrollRect, RectTransform target) =>
        scrollRect.VerticalPosition = scrollRect.GetScrollPosForTargetCenter(target);

    public static void ScrollToBottom(this ScrollView scrollRect, RectTransform target) =>
        scrollRect.VerticalPosition = scrollRect.GetScrollPosForTargetBottom(target);

    public static float GetScrollPosForTargetTop(this ScrollView scrollRect, RectTransform target) => PositionFor(scrollRect, target, 1);

    public static float GetScrollPosForTargetCenter(this ScrollView scrollRect, RectTransform target) => PositionFor(scrollRect, target, 0.5f);

    public static float GetScrollPosForTargetBottom(this ScrollView scrollRect, RectTransform target) => PositionFor(scrollRect, target, 0);

    /// <param name="height">Which height of the target meets the same height of the view, from 0 at the bottom to 1.</param>
    private static float PositionFor(ScrollView scrollRect, RectTransform target, float height)
    {
        var view = scrollRect.Viewport!;
        var hidden = HeightIn(scrollRect.Content!, 1) - HeightIn(scrollRect.Content!, 0) - view.Rect.Height;
        if (hidden <= 0)
            return scrollRect.VerticalPosition;
        var distance = view.Rect.Y + (view.Rect.Height * height) - HeightIn(target, height);
        return Math.Clamp(scrollRect.VerticalPosition - (distance / hidden), 0, 1);

        float HeightIn(RectTransform rect, float at) =>
            view.InverseTransformPoint(rect.TransformPoint(new Vector3(0, rect.Rect.Y + (rect.Rect.Height * at), 0))).Y;
    }
}
