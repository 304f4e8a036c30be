namespace Game;

/// <summary>The reminders of each kind of event that come with the game.</summary>
public sealed class BundledNotificationsData : DataAsset
{
    public List<NotificationCollection> Notifications = [];
}
