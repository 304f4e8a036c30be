using System.Collections.Generic;

namespace Vandrel.KZ.General;

/// <summary>Whether testers can reach the monitoring panel, and how.</summary>
public sealed class DebugSettings
{
    public bool EnableMeasuresInSandbox { get; set; } = true;

    public bool EnableMeasuresInLive { get; set; }

    /// <summary>If false, players' builds neither measure nor show the panel.</summary>
    public bool AllowMonitoringWithKzLiveDefine { get; set; }

    /// <summary>The SHA-256 of the panel's password.</summary>
    public string? MonitoringProdPasswordHash { get; set; }

    public List<GestureType>? DevMonitoringGesturesSequence { get; set; }

    /// <summary>The swipes that open the panel.</summary>
    public List<GestureType>? ProdMonitoringGesturesSequence { get; set; }
}

public enum GestureType
{
    SwipeUp,
    SwipeDown,
    SwipeLeft,
    SwipeRight,
}
