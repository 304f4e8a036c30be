namespace Game;

/// <summary>Times as whole seconds since 1970 began, in UTC.</summary>
public static partial class Utility
{
    public static int TimeUnixCurrent() => TimeUnix(WallClock.UtcNow);

    /// <summary>A time of unspecified kind counts as local.</summary>
    public static int TimeUnix(DateTime dateTime) => (int)(dateTime.InUtc() - DateTime.UnixEpoch).TotalSeconds;

    /// <returns>In local time.</returns>
    public static DateTime TimeUnixToDateTime(int timeUnix) => DateTime.UnixEpoch.AddSeconds(timeUnix).InLocalZone();
}
