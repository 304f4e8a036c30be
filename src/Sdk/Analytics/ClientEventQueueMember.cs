using System.Collections.Generic;
using Net.Vandrel.Services.Whirlen;
using Vandrel.KZ.Json;

namespace Vandrel.KZ.Mediator.Analytics;

/// <summary>An event that waits to be sent. Other threads write it down, so once it is queued only a copy may be changed.</summary>
public sealed class ClientEventQueueMember
{
    public ClientEvent Event { get; init; } = new();

    /// <summary>The traits that had no value yet when the event was made, and may have one when it is sent.</summary>
    public List<AnalyticsEventTraitData> RequiredNotNullTraits { get; init; } = [];

    /// <inheritdoc cref="RequiredNotNullTraits"/>
    public List<AnalyticsPlayerProfileTrait> PlayerProfileNotNullTraits { get; init; } = [];

    internal ClientEventQueueMember Copy() =>
        PersistenceJsonSerializer.Instance.Deserialize<ClientEventQueueMember>(PersistenceJsonSerializer.Instance.Serialize(this))!;
}

public sealed class AnalyticsStateVersion1
{
    /// <summary>The oldest first.</summary>
    public List<ClientEventQueueMember> Queue { get; init; } = [];
}
