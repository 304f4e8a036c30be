using System;
using System.Collections.Generic;
using Vandrel.KZ.Mediator.Controller;

namespace Vandrel.KZ.Mediator;

/// <summary>How much has been played on this device.</summary>
public sealed class SessionTelemetryState : BaseControllerState
{
    public DateTime? FirstSession { get; set; }

    /// <summary>The last moment at which the player is known to have been there.</summary>
    public DateTime EndOfLastSession { get; set; }

    public int SessionsCount { get; set; }

    public int ActiveDaysCount { get; set; }

    /// <summary>The sessions of the last thirty days, the oldest first.</summary>
    public List<KZSessionInfo> Sessions { get; set; } = [];

    internal SessionTelemetryState Copy()
    {
        var copy = (SessionTelemetryState)MemberwiseClone();
        copy.Sessions = Sessions.ConvertAll(session => new KZSessionInfo(session));
        return copy;
    }
}
