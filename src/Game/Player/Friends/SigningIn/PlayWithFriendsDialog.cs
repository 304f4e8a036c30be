namespace Game;

/// <summary>Invites the player to sign in, after a level.</summary>
public sealed class PlayWithFriendsDialog : SkinnableDialogParams
{
    [Content]
    private Control? signIn;

    public override void ShowScreen(object?[] input)
    {
        MakePrimary(signIn);
        SendViewAnalytics();
    }

    public void SendViewAnalytics() => AnalyticsAssistant.Instance.RegisterEventMonitor<FacebookRequestEventMonitor>(new FacebookEventArgs(
        EventActionType.View,
        NonAppFriendsSentCount: 0,
        ViewType: FacebookRequestEventMonitor.FacebookViewType.IncentivizedLogin,
        ViewSource: FacebookRequestEventMonitor.FacebookViewSource.InterstitialPopup));

    [Operation] public void OnNoThanks() => UIAssistant.main.ShowPreviousDialog();
}
