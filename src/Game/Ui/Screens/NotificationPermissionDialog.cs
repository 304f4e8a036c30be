using GH;

namespace Game;

/// <summary>Asks whether the garden may send word while the player is away.</summary>
public sealed class NotificationPermissionDialog : DialogPanel
{
    public void RegisterNotifications() => Answer(true);

    public void SendNotificationPermissionRefusal() => Answer(false);

    private void Answer(bool isAllowed)
    {
        Config.EnableLocalNotifications(isAllowed);
        UIAssistant.main.HideDialog(MyDialog!.Name);
    }
}
