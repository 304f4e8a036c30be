using System;
using System.Collections.Generic;
using Net.Vandrel.Services.Scrivane;
using Newtonsoft.Json;

namespace Vandrel.KZ.Mediator.Ladders;

public enum UpdateLadderRequestType
{
    ScoreAndMeta,
    OnlyMeta,
}

public sealed class LaddersQueueState
{
    public List<LadderUpdateRequest> Queue { get; set; } = [];
}

/// <summary>What the server has yet to hear of one ladder, game event and segment.</summary>
[JsonObject(ItemNullValueHandling = NullValueHandling.Ignore)]
public sealed class LadderUpdateRequest
{
    public enum ResendOption
    {
        None,
        OnlyMeta,
        ScoreAndMeta,
    }

    public UpdateLadderRequestType UpdateType { get; set; }

    public string? SegmentId { get; set; }

    public long? GameEventId { get; set; }

    public Guid LadderId { get; set; }

    public Dictionary<string, string> Meta { get; set; } = [];

    /// <summary>When the score was reached. Of two, the server keeps the later.</summary>
    public DateTime Timestamp { get; set; }

    public ulong Score { get; set; }

    public EventData? EventDrivenData { get; set; }

    /// <summary>It is on its way.</summary>
    public bool IsProcessing { get; set; }

    /// <summary>What has changed since it left.</summary>
    public ResendOption NeedResend { get; set; }
}
