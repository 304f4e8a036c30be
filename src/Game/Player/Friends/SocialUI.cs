namespace Game;

/// <summary>The way into the social network. As long as none is connected, signing in ends at once without a login.</summary>
public static class SocialUI
{
    /// <summary>Where the player was asked to sign in.</summary>
    public enum FBLoginSource
    {
        AskForLives = 1,
        LevelStart,
        LevelEndDialog,
        PlayWithFriends,
        SocialScreen,
        LoginToFacebookQuest,
    }

    /// <summary>From where a request to friends was begun.</summary>
    public enum RequestSources
    {
        None,
        MessageCenter = 3,
        SendLivesButton = 6,
    }

    public enum DialogStatus
    {
        None,
        Open,
        Accepted,
        Cancelled,
    }

    public static RequestSources RequestSource { get; set; }

    /// <summary>What the player answered when asked to sign in.</summary>
    public static DialogStatus SignInDialogStatus { get; set; }

    /// <summary>The next sign-in leaves the player on the present screen instead of leading to the map.</summary>
    public static bool SkipReturnToMap { get; set; }

    public static void SignIn(int source) => UIAssistant.main.StartRoutine(SignInRoutine(source, skipSignInDialog: false));

    public static void SignInNoDialog(int source) => UIAssistant.main.StartRoutine(SignInRoutine(source, skipSignInDialog: true));

    public static IEnumerator<Wait> SignInRoutine(int source, bool skipSignInDialog)
    {
        yield break;
    }

    /// <summary>Opens a dialog that only makes sense with friends.</summary>
    /// <param name="doneCallback">Heard when it is open, or cannot be.</param>
    public static void OpenFBFriendRequiredDialog(string dialog, int signInSource, Action? doneCallback) =>
        UIAssistant.main.DoBackendReachabilityPagesFlow(
            _ =>
            {
                UIAssistant.main.ShowDialog(dialog);
                doneCallback?.Invoke();
            },
            doneCallback,
            isShowConnectionPopup: true,
            isCheckForFacebook: true,
            signInSource);
}
