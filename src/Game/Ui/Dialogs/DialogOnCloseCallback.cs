namespace Game;

/// <summary>
/// A panel that calls its callback as soon as its close button is pressed, and again when it has closed, as every panel does.
/// </summary>
public sealed class DialogOnCloseCallback : DialogPanel
{
    private Action? onClose;

    public override void ShowScreen(object?[] input)
    {
        base.ShowScreen(input);
        if (input.Length > 0)
            onClose = input[0] as Action;
    }

    public override void Close()
    {
        base.Close();
        onClose?.Invoke();
    }
}
