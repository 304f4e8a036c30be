using System;

namespace Vandrel.KZ.General;

/// <summary>How sessions are counted.</summary>
public sealed class TelemetrySettings
{
    public double SaveIntervalSeconds { get; set; } = 30;

    public double MaxDurationOfBreakWithinSessionSeconds { get; set; } = 3600;

    /// <summary>At most so much of a session's length is lost in a crash.</summary>
    public TimeSpan SaveInterval => TimeSpan.FromSeconds(SaveIntervalSeconds);

    /// <summary>A break of this length ends a session.</summary>
    public TimeSpan MaxDurationOfBreakWithinSession => TimeSpan.FromSeconds(MaxDurationOfBreakWithinSessionSeconds);
}
