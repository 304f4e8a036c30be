namespace Game;

/// <summary>Tells the player that the wins in a row have come to an end.</summary>
public sealed class DopeProgressResetPopup : SkinnableDialogParams
{
    [Required]
    private Button okay;

    public override void ShowScreen(object?[] input)
    {
        ScreenOnClosed = input.FirstOrDefault() as Action;
        MakePrimary(okay);
    }

    [Operation] public void ClosePopup() => UIAssistant.main.HideGenericPopup();
}
