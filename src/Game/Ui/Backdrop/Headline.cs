namespace Game;

/// <summary>A screen's title, or its cross. While a dialog lies over the screen, that one has the only headline.</summary>
public sealed class Headline : Component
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
        if (UIAssistant.main == null)
            return;
        var step = Time.UnscaledDelta / SecondsToFade;
        group.Alpha = Math.Clamp(group.Alpha + (UIAssistant.main.IsCovered(panel) ? -step : step), 0, 1);
    }
}
