namespace Game;

/// <summary>What the player is offered when no moves are left.</summary>
public static class OutOfMovesAssistant
{
    private const string OfferDialog = "OutOfMovesDialog";

    /// <param name="directToAYS">Goes on to the question whether the player really wants to give up.</param>
    public static void ShowOutOfMoves(bool directToAYS, bool showTopBar)
    {
        // Without an offer the level simply goes on, and finds that it is lost.
        if (UIAssistant.main.HasDialog(OfferDialog))
            UIAssistant.main.ShowDialog(OfferDialog, directToAYS, showTopBar);
        else
            SessionAssistant.main.Continue();
    }
}
