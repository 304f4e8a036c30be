using System;

#pragma warning disable RS0030 // The one place that asks the machine.

namespace Engine;

/// <summary>
/// The date, the time of day and the zone, for the game, the SDK and the backend alike. Nothing else may ask the machine,
/// so that a test which moves this clock moves them all. For how long things take there is <see cref="Time"/>.
/// </summary>
public static class WallClock
{
    /// <summary>It outlives worlds, as time goes on between two runs: whoever replaces it puts the system's back.</summary>
    public static TimeProvider Source { get; set; } = TimeProvider.System;

    public static DateTime UtcNow => Source.GetUtcNow().UtcDateTime;

    public static DateTime Now => UtcNow.InLocalZone();

    public static DateTime Today => Now.Date;

    public static TimeZoneInfo Zone => Source.LocalTimeZone;

    /// <summary>The same moment in UTC. A time of no stated kind is taken for local.</summary>
    public static DateTime InUtc(this DateTime time) =>
        time.Kind == DateTimeKind.Utc ? time : Shift(time, -OffsetAt(time), DateTimeKind.Utc);

    /// <summary>The same moment as the clocks of <see cref="Zone"/> show it. A time of no stated kind is taken for UTC.</summary>
    public static DateTime InLocalZone(this DateTime time)
    {
        if (time.Kind == DateTimeKind.Local)
            return time;
        var utc = DateTime.SpecifyKind(time, DateTimeKind.Utc);

        // Only the system can mark which of the two passes through a repeated hour is meant.
        return IsMachineZone ? utc.ToLocalTime() : Shift(utc, Zone.GetUtcOffset(utc), DateTimeKind.Local);
    }

    /// <summary>How far the zone is ahead of UTC at that moment.</summary>
    public static TimeSpan OffsetAt(DateTime time) => Zone.GetUtcOffset(
        time.Kind == DateTimeKind.Local && !IsMachineZone ? DateTime.SpecifyKind(time, DateTimeKind.Unspecified) : time);

    /// <summary>
    /// For moments that outlive a run. One that lies further ahead than it can was written by a clock that ran ahead, or in a zone
    /// further east. Keep the answer in its place: then nobody waits for that day, and nobody gains by it.
    /// </summary>
    /// <param name="latest">For what has happened, now; for the end of a wait, the one that it would have if it began now.</param>
    public static DateTime BringBack(DateTime kept, DateTime latest) => kept > latest && kept != DateTime.MaxValue ? latest : kept;

    private static bool IsMachineZone => ReferenceEquals(Zone, TimeZoneInfo.Local);

    /// <summary>"Never" and "for ever" are stored as the first and the last date, and must survive a change of zone.</summary>
    private static DateTime Shift(DateTime time, TimeSpan by, DateTimeKind kind) =>
        new(Math.Clamp(time.Ticks + by.Ticks, DateTime.MinValue.Ticks, DateTime.MaxValue.Ticks), kind);
}
