using SharedCore.InspectorComparors;
using static Game.FacebookRequestEventMonitor;

namespace Game;

/// <summary>What friends have sent. Condition components on child objects show either the messages or the reason why there are none.</summary>
public sealed class SocialScreen_SocialTab : Component
{
    [Required]
    private MessagesDialog MessagesComponent;

    [Content]
    private Text? MessagesCounter;

    /// <summary>The tab that was opened last.</summary>
    public static SocialScreen_SocialTab? m { get; private set; }

    /// <summary>Lets the player choose, on the open social screen, who gets a life.</summary>
    public static void OpenSendLives(bool showFriendsWithoutApp, FacebookRequestSource requestSource)
    {
        SendLivesDialog.ShowFriendsWithoutApp = showFriendsWithoutApp;
        SocialUI.RequestSource = requestSource;
        SocialUI.Instance.OpenFBFriendRequiredDialog(null, (int)requestSource, null);
    }

    /// <summary>The choice stays open when the player leaves the screen.</summary>
    [Operation] public void OnSendLivesClicked() => CoroutineExecutor.Instance.StartRoutine(SendLives());

    [Operation] public void OnAcceptAllClicked() => MessagesComponent.OnAcceptAllRequestsRoutine();

    public void UpdateVisual(bool fbConnected, bool anyMessages, int messagesAmount)
    {
        GetComponentsInChildren<BoolInspectorComparor>(includeInactive: true).ForEach(static condition => condition.ExecuteComparisonsAndCallbacks());
        if (MessagesCounter == null)
            Log.Error("socialSCreen social_tab prefab, MessagesCounter is unnasigned/null");
        else
            MessagesCounter.Value = messagesAmount.ToString(CultureInfo.InvariantCulture);
    }

    protected override void OnEnabled() => m = this;

    private static IEnumerator<Wait> SendLives()
    {
        if (!SocialUI.HasInstance())
            yield break;
        int? count = null;
        SocialUI.Instance.SendRequest(null, SocialUI.LIFE_GIFT, (int answer) => count = answer);
        while (count == null)
            yield return Wait.Frame;
        if (count > 0)
            SocialUI.OnLifeSent(count.Value);
    }
}
