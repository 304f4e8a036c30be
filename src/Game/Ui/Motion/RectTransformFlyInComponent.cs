using System;
using System.Collections.Generic;
using System.Numerics;
using Engine;

namespace Game;

/// <summary>The edge from which a screen slides in.</summary>
public enum TweenType
{
    None = -1,
    LeftToCenter,
    RightToCenter,
    TopToCenter,
    BottomToCenter,
}

/// <summary>
/// Lets a screen slide in from beyond an edge. It may shove another one out on the other side; that one must be as large as
/// the canvas to be gone in the end.
/// </summary>
public sealed class RectTransformFlyInComponent : Component
{
    private static readonly Claims slides = new();

    private Routine? _tweenRoutine;
    private Vector2? inside;

    /// <summary>How many screens slide right now.</summary>
    public static int ActiveTweens => slides.Count;

    public float Duration { get; set; } = 0.5f;

    /// <summary>How far it is, from 0 to 1, over the time from 0 to 1.</summary>
    public Curve Animation { get; set; } = new(new CurveKey(0, 0, Ease.InOut), new CurveKey(1, 1));

    /// <summary>Another screen shoves this one.</summary>
    [Runtime]
    public bool IsAffectedByPush { get; private set; }

    /// <summary>The screen that this one shoves.</summary>
    [Runtime]
    public RectTransformFlyInComponent? PushDialog { get; private set; }

    /// <summary>Where it rests.</summary>
    private Vector2 Inside => inside ??= Place;

    private Vector2 Place
    {
        get => new(Transform.LocalPosition.X, Transform.LocalPosition.Y);
        set
        {
            var push = value - Place;
            Transform.LocalPosition = new Vector3(value, 0);
            if (PushDialog != null)
                PushDialog.Place += push;
        }
    }

    /// <summary>How far a rectangle is from lying right beyond an edge of its canvas.</summary>
    public static Vector2 GetDifferenceToOutside(RectTransform canvas, RectTransform rect, TweenType side)
    {
        var place = canvas.InverseTransformPoint(rect.TransformPoint(Vector3.Zero));
        var (own, room) = (rect.Rect, canvas.Rect);
        return side switch
        {
            TweenType.LeftToCenter => new Vector2(room.X - place.X - own.Right, 0),
            TweenType.RightToCenter => new Vector2(room.Right - place.X - own.X, 0),
            TweenType.TopToCenter => new Vector2(0, room.Top - place.Y - own.Y),
            TweenType.BottomToCenter => new Vector2(0, room.Y - place.Y - own.Top),
            _ => Vector2.Zero,
        };
    }

    /// <summary>Nothing happens while it slides already.</summary>
    /// <param name="pushDialog">What it shoves out of the way.</param>
    /// <param name="onFinished">Heard when it has arrived, not when it was stopped on its way.</param>
    public void Animate(TweenType animationDirection, SceneObject? pushDialog = null, Action? onFinished = null)
    {
        if (animationDirection == TweenType.None || _tweenRoutine is { IsRunning: true })
            return;
        Place = Inside;
        var canvas = GetComponentInParent<Canvas>()!.Root.RectTransform;
        var outside = Inside + GetDifferenceToOutside(canvas, RectTransform, animationDirection);
        Place = outside;
        Push(pushDialog == null ? null : pushDialog.GetComponent<RectTransformFlyInComponent>());
        _tweenRoutine = StartRoutine(DoTween(outside, onFinished));
    }

    protected override void OnDisabled()
    {
        _tweenRoutine?.Stop();
        Push(null);
        IsAffectedByPush = false;
        Place = Inside;
    }

    private void Push(RectTransformFlyInComponent? other)
    {
        if (PushDialog != null)
            PushDialog.IsAffectedByPush = false;
        PushDialog = null;
        if (other == null)
            return;
        if (other.IsAffectedByPush)
        {
            EngineLog.Error($"Trying to push dialog {other.Name} while it is already pushed. This action will be skiped");
            return;
        }

        // It remembers where it rests before it is moved.
        _ = other.Inside;
        other.IsAffectedByPush = true;
        PushDialog = other;
    }

    private IEnumerator<Wait> DoTween(Vector2 from, Action? onFinished)
    {
        using (slides.Take())
        using (ControlAssistant.main == null ? null : ControlAssistant.main.HoldUIInput())
        {
            for (var time = 0f; time < 1; time += Time.Delta / Duration)
            {
                Place = Vector2.Lerp(from, Inside, Math.Clamp(Animation.Evaluate(time), 0, 1));
                yield return Wait.Frame;
            }

            Place = Inside;
            Push(null);
        }

        onFinished?.Invoke();
    }
}
