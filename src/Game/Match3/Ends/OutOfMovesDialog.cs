namespace Game;

/// <summary>No moves are left, and the level is not won: the player sees what is missing, and goes on or gives up.</summary>
public sealed class OutOfMovesDialog : DialogPanel
{
    public static readonly EventKey OutOfMovesDialogEnabled = new("OutOfMovesDialogEnabled");

    private const float SecondsBeforeSound = 0.35f;

    [Required]
    private Button PlayOnButton;

    [Required]
    private Text price;

    public static void PlaySound() => AudioAssistant.Instance.ShotDelay("OutOfMoves", SecondsBeforeSound);

    [Operation] public void OnPlayOn()
    {
        ControlAssistant.BackTimeOut = 1;

        // Whoever sees the price wants to see the gold, so the bar goes with that page and not with this one.
        var hidesTopBar = onClosed;
        onClosed = null;
        UIAssistant.main.ShowDialog("BuyMovesDialog", hidesTopBar);
    }

    /// <summary>The level goes on without moves, and finds that it is lost.</summary>
    [Operation] public void OnGiveUp()
    {
        PlayOnButton.Interactable = false;
        ChallengeAreYouSureDialog.ShowAllAreYouSureIfPossible(SessionAssistant.main.Continue);
    }

    protected override void OnEnabled()
    {
        base.OnEnabled();
        OutOfMovesDialogEnabled.Broadcast();
        PlayOnButton.Interactable = true;
        OutOfMovesAssistant.Instance.ShowPrice(price);
        PlaySound();
    }
}
