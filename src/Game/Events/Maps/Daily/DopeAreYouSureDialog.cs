namespace Game;

/// <summary>A plain question before a level is left, for skins that want one.</summary>
public sealed class DopeAreYouSureDialog : SkinnableDialogParams
{
    private Action? onExitButtonClicked;
    private bool closeClickedOnce;

    /// <param name="input">What leaves the level, and what goes on with it, which stands in for the first.</param>
    public override void ShowScreen(object?[] input)
    {
        if (input is [var exit, var goOn, ..])
            onExitButtonClicked = (exit ?? goOn) as Action;
    }

    public void OnPlayOnClick() => UIAssistant.main.ShowPreviousDialog();

    /// <summary>Only once, however often the player taps.</summary>
    public void OnCloseClick()
    {
        if (closeClickedOnce)
            return;
        closeClickedOnce = true;
        var exit = onExitButtonClicked ?? (static () => SessionAssistant.main.Quit());
        onExitButtonClicked = null;
        exit();
    }

    protected override void OnEnabled() => closeClickedOnce = false;
}
