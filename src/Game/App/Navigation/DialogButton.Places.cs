namespace Game;

/// <summary>Ways out of the dialogs: to the map, the shop, friends, and the desktop.</summary>
public partial class DialogButton
{
    private static bool IsInLevel => SessionAssistant.main != null && SessionAssistant.main.IsPlaying;

    /// <summary>There is nothing left to pause.</summary>
    private static bool IsLevelWon =>
        IsInLevel && (SessionAssistant.ShowingWinSequence || UIAssistant.main.CurrentDialogName == nameof(EndLevelPassedDialog));

    /// <summary>Leaves the level, or closes the dialog where there is none.</summary>
    public void ReturnOrClose()
    {
        if (IsInLevel)
            SessionReturnToMap();
        else
            CloseDialog();
    }

    public void SessionContinue() => SessionAssistant.main.Continue();

    public void SessionReturnToMap() => MessengerEvents.SessionAssistant.SessionAssistantExitRequst.Broadcast();

    /// <summary>The level counts as lost.</summary>
    public void SessionQuit() => SessionAssistant.main.Quit(showPreviousDialog: true);

    /// <summary>Another try at the level.</summary>
    public void SessionRestart() => SessionAssistant.main.RestartLevel();

    public void OpenInGameGoldStore()
    {
        if (!ControlAssistant.IsMapButtonInputLocked)
            Glimmerhold.OpenStore(InAppPurchaseEventMonitor.SurfacePoint.MapIcon);
    }

    /// <summary>The page where the game comes from.</summary>
    public void OpenStore()
    {
        World.Current.Platform.OpenAddress(Glimmerhold.StorePage);
        CloseDialog();
    }

    public void ExitAppAndroid() => Glimmerhold.Quit();

    /// <param name="source">A <see cref="SocialUI.FBLoginSource"/>.</param>
    public void FBSignIn(int source)
    {
        if (MaySignIn(source))
            SocialUI.Instance.SignIn(source);
    }

    public void FBSignInNoDialog(int source)
    {
        if (MaySignIn(source))
            SocialUI.Instance.SignInNoDialog(source);
    }

    public void FBSignInDialogAccepted() => AnswerSignIn(SocialUI.DialogStatus.Accepted);

    public void FBSignInDialogCancelled() => AnswerSignIn(SocialUI.DialogStatus.Cancelled);

    public void PlayWithFriendsFBSignIn() => UIAssistant.main.StartRoutine(SignInToPlayWithFriends());

    public void OpenAskFriendsDialog()
    {
        SocialUI.SkipReturnToMap = true;
        SocialUI.Instance.OpenFBFriendRequiredDialog("AskFriendsDialog", (int)SocialUI.FBLoginSource.AskForLives, null);
    }

    /// <summary>Has the open social screen ask whom to give a life.</summary>
    public void OpenSendLivesDialog()
    {
        SendLivesDialog.ShowFriendsWithoutApp = false;
        SocialUI.RequestSource = FacebookRequestEventMonitor.FacebookRequestSource.SendLivesQuestDialog;
        SocialUI.Instance.OpenFBFriendRequiredDialog(null, (int)SocialUI.FBLoginSource.SocialScreen, null);
    }

    /// <summary>The screen of the friends opens from a bar that must rest while the map moves.</summary>
    private static bool MaySignIn(int source) =>
        source != (int)SocialUI.FBLoginSource.SocialScreen || !ControlAssistant.IsMapButtonInputLocked;

    private static void AnswerSignIn(SocialUI.DialogStatus answer)
    {
        UIAssistant.main.ShowPreviousDialog();
        SocialUI.Instance.SignInDialogStatus = answer;
    }

    private static IEnumerator<Wait> SignInToPlayWithFriends()
    {
        yield return Wait.For(SocialUI.Instance.SignInRoutine((int)SocialUI.FBLoginSource.PlayWithFriends, skipSignInDialog: true));
        UIAssistant.main.HideDialog("PlayWithFriendsContainer");
    }
}
