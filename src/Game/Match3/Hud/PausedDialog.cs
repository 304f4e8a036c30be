namespace Game;

/// <summary>The level waits. The player sees how it stands, and goes on, or not.</summary>
public class PausedDialog : DialogPanel
{
    [Content]
    private SceneObject? costOfQuitting;

    [Operation] public void OnResumeButtonClick()
    {
        // A level that has not begun waits for the pages below, and would do so for ever behind the board.
        if (!SessionAssistant.main.isPlaying)
        {
            UIAssistant.main.ShowPreviousDialog();
            return;
        }

        UIAssistant.main.HideDialog("PausedDialog");
        SessionAssistant.main.Continue();
    }

    [Operation] public void OnSettingsButtonClick() => UIAssistant.main.ShowDialog("SettingsDialog");

    /// <summary>The level counts as lost.</summary>
    [Operation] public void OnQuitButtonClick()
    {
        var player = ApiManager.Instance.UserData;
        KZLocalEventsGenerated.SubmitLevelQuitButton_Event(new()
        {
            AttemptsOnLevel = ApiManager.Instance.GetGamesPlayedCount(player.LastLevelPlayedId, player.LastLevelPlayedEventType),
            PathID = Level.LastLevelTappedWasMainPath.ToCode(),
            MovesRemaining = SessionAssistant.main.movesCount,
        });

        // Only the offer of such levels has a warning of its own; the others would ask a player with moves to buy more.
        if (OutOfMovesAssistant.CanDisplayOutOfMoves() && Level.PaysLikePath)
        {
            OutOfMovesAssistant.Instance.ShowOutOfMoves(directToAYS: true);
            return;
        }

        ChallengeAreYouSureDialog.ShowAllAreYouSureIfPossible(
            onClosed: static () => SessionAssistant.main.Quit(showPreviousDialog: false),
            continueWith: static () => SessionAssistant.main.Quit());
    }

    protected override void OnEnabled()
    {
        base.OnEnabled();
        costOfQuitting.SetActive(!ApiManager.Instance.UnlimitedLivesActive());
    }
}
