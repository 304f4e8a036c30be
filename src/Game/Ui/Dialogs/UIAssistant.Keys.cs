namespace Game;

/// <summary>
/// Enter presses the main button of the dialog on top, unless the player has moved on with the arrow keys. What had the keys may
/// have gone meanwhile, with another dialog or with a change in this one, or have lost them while the screens were locked.
/// </summary>
public partial class UIAssistant
{
    private static bool AreScreensLocked =>
        ControlAssistant.main != null && (ControlAssistant.main.GetInputBlockRequestsCount() > 0 || !ControlAssistant.main.UIinputEnabled());

    /// <summary>A dialog has come; it may have opened another one over it.</summary>
    internal static void GiveKeys()
    {
        if (main != null && !AreScreensLocked && (main.CurrentPopup ?? main.CurrentDialog) is { } top
            && FindShown(top) is DialogPanel { IsPlaying: false, PrimaryButton: Control button })
            Focus.Current = button;
    }

    protected override void OnFrame()
    {
        if (Focus.Current == null)
            GiveKeys();
    }
}
