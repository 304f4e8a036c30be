using Task = System.Threading.Tasks.Task;
using Game;

namespace GH.Notifications;

/// <summary>The machine's way of telling the player something while the game is closed. A second notice with an id replaces the first.</summary>
public interface IDeviceSpecificNotificationManager
{
    bool Initialized { get; }

    Task InitializeAsync();

    void CancelAllNotifications();

    void SetBadge(int number);

    void CancelNotification(int id);

    void ScheduleNotification(int timeInSeconds, string productName, string text, int id, string group, int badgeNumber);
}

/// <summary>For builds that tell nothing: it only logs what it is asked.</summary>
public sealed class MockNotificationManager : IDeviceSpecificNotificationManager
{
    public MockNotificationManager() => Log.Warning("Using MockNotificationManager. Notifications won't be sent!");

    public bool Initialized => true;

    public Task InitializeAsync()
    {
        Note("InitializeAsync");
        return Task.CompletedTask;
    }

    public void CancelAllNotifications() => Note("CancelAllNotifications");

    public void SetBadge(int number) => Note($"SetBadge {number}");

    public void CancelNotification(int id) => Note($"CancelNotification {id}");

    public void ScheduleNotification(int timeInSeconds, string productName, string text, int id, string group, int badgeNumber) =>
        Note($"ScheduleNotification {id} {timeInSeconds}");

    private static void Note(string call) => Log.Message("MockNotificationManager::" + call);
}
