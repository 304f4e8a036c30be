namespace Game;

/// <summary>What only the machine's own system knows.</summary>
public static class VandrelNativeServices
{
    /// <summary>False also where the system cannot tell.</summary>
    public static bool GetPushNotificationsEnabled() => World.Current.Platform.AllowsNotifications;
}
