using System.Numerics;

namespace Game;

/// <summary>
/// Lets a screen slide in from beyond an edge, while the player's hand rests. It may shove another one out on the other
/// side; that one must be as large as the canvas to be gone in the end.
/// </summary>
public class RectTransformFlyInComponent : RectTransformFlyIn
{
    private static readonly Claims slides = new();

    /// <summary>How many screens slide right now.</summary>
    public static int ActiveTweens => slides.Count;

    /// <summary>Another screen shoves this one.</summary>
    [Runtime]
    public bool IsAffectedByPush { get; private set; }

    /// <summary>The screen that this one shoves.</summary>
    [Runtime]
    public RectTransformFlyInComponent? PushDialog { get; private set; }

    /// <summary>Nothing happens while it slides already.</summary>
    /// <param name="pushDialog">What it shoves out of the way.</param>
    /// <param name="onFinished">Heard when it has arrived, not when it was stopped on its way.</param>
    public void Animate(TweenType animationDirection, SceneObject? pushDialog, Action? onFinished = null)
    {
        if (animationDirection == TweenType.None || IsSliding)
            return;
        MoveOutside(animationDirection);
        Push(pushDialog == null ? null : pushDialog.GetComponent<RectTransformFlyInComponent>());
        Slide(DoLockedTween(onFinished));
    }

    public override void Animate(TweenType animationDirection) => Animate(animationDirection, null);

    public void PushThisDialog(Vector2 push)
    {
        if (IsSliding)
            EngineLog.Error("Trying to push dialog that already is in active state");
        else
            MoveTo(Place + push);
    }

    protected override void OnDisabled()
    {
        Push(null);
        IsAffectedByPush = false;
        base.OnDisabled();
    }

    protected override void OnMoved(Vector2 step)
    {
        if (PushDialog != null)
            PushDialog.PushThisDialog(step);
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

        other.IsAffectedByPush = true;
        PushDialog = other;
    }

    private IEnumerator<Wait> DoLockedTween(Action? onFinished)
    {
        using (slides.Take())
        using (ControlAssistant.main == null ? null : ControlAssistant.main.HoldUIInput())
        {
            yield return Wait.For(DoTween());
            Push(null);
        }

        onFinished?.Invoke();
    }
}
