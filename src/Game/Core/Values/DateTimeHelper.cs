namespace SharedCore;

/// <summary>Dates as seconds since 1970.</summary>
public static class DateTimeHelper
{
    /// <summary>Takes the clock's reading as world time, whatever zone it is of.</summary>
    public static long ConvertToUnixTime(DateTime thisTime) => (thisTime - DateTime.UnixEpoch).Ticks / TimeSpan.TicksPerSecond;

    public static DateTime UnixTimeToDateTime(long unixtime) => DateTime.UnixEpoch.AddSeconds(unixtime);
}
