using System;

namespace Backend;

internal static class UnixTime
{
    /// <summary>A moment in UTC as tables keep it, so that they can compare it.</summary>
    public static long Seconds(this DateTime utc) => new DateTimeOffset(utc.Ticks, TimeSpan.Zero).ToUnixTimeSeconds();
}
