namespace Game;

/// <summary>
/// Lessons lie over every dialog. A message that comes in the middle of one is read first: its button would lie in the dark, and
/// what the lesson asks for behind the message.
/// </summary>
public sealed class LessonStage : Component
{
    private const float SecondsToFade = 0.15f;

    private CanvasGroup stage;

    public static bool IsMessageThere => StandardDialog.IsOpen || UIAssistant.main.CurrentPopupName is "UpdateForced" or "UpdateOptional";

    protected override void OnCreated() => stage = GetComponent<CanvasGroup>()!;

    protected override void OnLateFrame()
    {
        var step = Time.UnscaledDelta / SecondsToFade;
        stage.TakesPointer = !IsMessageThere;
        stage.Alpha = Math.Clamp(stage.Alpha + (stage.TakesPointer ? step : -step), 0, 1);
    }
}
