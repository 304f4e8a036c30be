namespace Game;

/// <summary>
/// One of the game's own dialogs, which may hold a screen that an event has brought. Of the actions that it is shown with, the last
/// is called when it has gone.
/// </summary>
public sealed class ScreenDialog : DialogPanel
{
    public override void ShowScreen(object?[] input)
    {
        onClosed = input.OfType<Action>().LastOrDefault();
        if (GetComponentInChildren<SkinnableDialogParams>(includeInactive: true) is not SkinnableDialogParams screen)
            return;
        screen.ShowScreen(input);
        onClosed = screen.ScreenOnClosed;
    }
}
