namespace Game;

/// <summary>What a screen does without while a dialog lies over it, such as its title and its cross.</summary>
public sealed class YieldToDialogs : Component
{
    private const float SecondsToFade = 0.15f;

    /// <summary>None takes the one on the same object.</summary>
    [Content]
    private CanvasGroup group;

    private DialogPanel? panel;

    protected override void OnCreated()
    {
        if (group == null)
            group = GetComponent<CanvasGroup>()!;
    }

    protected override void OnEnabled() => panel = GetComponentInParent<DialogPanel>(includeInactive: true);

    protected override void OnLateFrame()
    {
        if (UIAssistant.main == null || panel == null)
            return;
        var step = Time.UnscaledDelta / SecondsToFade;
        group.Alpha = Math.Clamp(group.Alpha + (UIAssistant.main.IsCovered(panel) ? -step : step), 0, 1);
    }
}
