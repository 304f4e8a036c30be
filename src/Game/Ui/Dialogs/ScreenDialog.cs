namespace Game;

/// <summary>
/// A dialog of the game's own with a screen such as events bring along, or with none. The last action that it is shown with hears when it
/// has gone.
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
