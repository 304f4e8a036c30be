using System;
using Engine;

namespace Vandrel.KZ;

/// <summary>One session of play: its start and its length.</summary>
public sealed class KZSessionInfo() : IComparable<KZSessionInfo>
{
    public KZSessionInfo(KZSessionInfo other) : this() => (SessionStartAt, SessionLength) = (other.SessionStartAt, other.SessionLength);

    /// <summary>In local time.</summary>
    public DateTime SessionStartAt { get; set; }

    /// <summary>Without its breaks.</summary>
    public TimeSpan SessionLength { get; set; }

    public int CompareTo(KZSessionInfo? other) => other == null ? 1 : SessionStartAt.InUtc().CompareTo(other.SessionStartAt.InUtc());
}
