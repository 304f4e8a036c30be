using System.Collections.Generic;
using Newtonsoft.Json;
using Vandrel.KZ.Mediator.Controller;

namespace Vandrel.KZ.Mediator.Tallyhouse;

/// <summary>What the ledger has not answered yet, head first.</summary>
[JsonConverter(typeof(TallyhouseQueueSerializer))]
public sealed class TallyhouseState : BaseControllerState
{
    public List<TallyhouseQueueRequestBase> RequestsQueue { get; init; } = [];
}
