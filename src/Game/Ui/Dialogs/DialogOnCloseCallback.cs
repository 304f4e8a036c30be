namespace Game;

/// <summary>
/// A panel whose caller wants to hear of its close button at once. It hears a second time when the panel has gone, as
/// with every panel.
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
