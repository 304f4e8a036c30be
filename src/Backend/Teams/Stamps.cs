using System;
using Engine;

namespace Backend.Teams;

/// <summary>Moments as the tables of teams keep them: in whole milliseconds.</summary>
internal static class Stamps
{
    public static long Of(DateTime time) => time.InUtc().Ticks / TimeSpan.TicksPerMillisecond;

    public static DateTime Read(long stamp) => new(stamp * TimeSpan.TicksPerMillisecond, DateTimeKind.Utc);
}
