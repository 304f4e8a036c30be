namespace Game;

/// <summary>Some screens are of no use without the server, or without friends: they ask first.</summary>
public partial class UIAssistant
{
    /// <summary>How long the server may think.</summary>
    public int RequestTimeoutInSeconds { get; set; } = 10;

    /// <summary>Exactly one of the callbacks hears of the end, later, on the main thread.</summary>
    /// <param name="isShowConnectionPopup">Lets the player see the wait, and tells of a failure.</param>
    /// <param name="signInSource">A <see cref="SocialUI.FBLoginSource"/>, for players who must sign in first.</param>
    public void DoBackendReachabilityPagesFlow(
        Action<DateTime?>? onSuccess, Action? onFail, bool isShowConnectionPopup, bool isCheckForFacebook, int signInSource)
    {
        if (isShowConnectionPopup)
            MessengerEvents.OIP.ShowOIPCommand.Broadcast();
        KZTime.GetServerTime(RequestTimeoutInSeconds, time => Evaluate(time), _ => Evaluate(null));

        void Evaluate(DateTime? time) => MainThread.Post(() => StartRoutine(Check(time)));

        void End(bool isReached, DateTime? time)
        {
            if (isShowConnectionPopup)
                MessengerEvents.OIP.HideOIPCommand.Broadcast();
            if (isReached)
            {
                onSuccess?.Invoke(time);
                return;
            }

            if (isShowConnectionPopup)
                ShowNoConnectionDialog();
            onFail?.Invoke();
        }

        IEnumerator<Wait> Check(DateTime? time)
        {
            if (time == null || !isCheckForFacebook || !FacebookAssistant.HasInstance())
            {
                End(time != null && !isCheckForFacebook, time);
                yield break;
            }

            if (!FacebookAssistant.Instance.IsInitializedAndLoggedIn())
            {
                // The player signs in on screens that the overlay would cover.
                if (isShowConnectionPopup)
                    MessengerEvents.OIP.HideOIPCommand.Broadcast();
                yield return Wait.For(SocialUI.Instance.SignInRoutine(signInSource, skipSignInDialog: false));
                if (!FacebookAssistant.Instance.IsInitializedAndLoggedIn())
                {
                    onFail?.Invoke();
                    yield break;
                }

                if (isShowConnectionPopup)
                    MessengerEvents.OIP.ShowOIPCommand.Broadcast();
            }

            FacebookAssistant.Instance.DebugAccessTokenAsync(() => End(true, time), () => End(false, time));
        }
    }

    public void ShowNoConnectionDialog() => StandardDialog.Oops(GhLocalizationManager.InternetConnectionErrorTerm);

    public void ShowErrorDialog() => StandardDialog.Oops(GhLocalizationManager.HTTPErrorTerm);
}
