namespace Game;

/// <summary>Notices that come from the server. A desktop has no service that takes them, so only the machine's own answer is known.</summary>
public static class PushNotificationManager
{
    public static bool PushNotificationStatusKnown { get; private set; }

    public static bool PushNotificationsEverEnabled { get; private set; }

    /// <summary>Asks the machine, and lets analytics know its answer.</summary>
    public static void RegisterForNotifications()
    {
        if (AnalyticsAssistant.HasInstance())
            AnalyticsAssistant.Instance.RegisterEventMonitor<NotificationPermissionEventMonitor>();
        else
            EngineLog.Error("AnalyticsAssistant == null");
    }

    /// <param name="callback">Heard in a later frame, when both answers are set.</param>
    public static void CheckPushNotificationsEverEnabled(Action? callback) => MainThread.Post(() =>
    {
        PushNotificationStatusKnown = true;
        PushNotificationsEverEnabled = World.Current.Platform.AllowsNotifications;
        callback?.Invoke();
    });

    public static void SendPush(string title, string message, DateTime dateTime) =>
        KZNotifications.CreateNotification(new KZNotificationToSend().SetTitle(title).SetMessage(message).SetDate(dateTime));
}
