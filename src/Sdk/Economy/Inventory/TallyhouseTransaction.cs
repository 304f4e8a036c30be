using System;
using System.Collections.Generic;
using Newtonsoft.Json;

namespace Vandrel.KZ.Mediator.Tallyhouse.Inventory;

/// <summary>One change of the inventory. It keeps the maps that it is handed, and their texts as they are at that moment.</summary>
public sealed class TallyhouseTransaction(
    Guid transactionId, Dictionary<Guid, long> balance, Dictionary<Guid, long> source, Dictionary<Guid, long> sink, Guid? packageId = null)
{
    public Guid Id { get; } = transactionId;

    /// <summary>Only purchases have one.</summary>
    public Guid? PackageId { get; } = packageId;

    /// <summary>Before the change.</summary>
    public Dictionary<Guid, long> Balance { get; } = balance;

    /// <summary>What came in.</summary>
    public Dictionary<Guid, long> Source { get; } = source;

    /// <summary>What went out, with either sign.</summary>
    public Dictionary<Guid, long> Sink { get; } = sink;

    public string? BalanceText { get; } = GetText(balance);

    public string? SourceText { get; } = GetText(source);

    public string? SinkText { get; } = GetText(sink);

    private static string? GetText(Dictionary<Guid, long>? map) => map is { Count: > 0 } ? JsonConvert.SerializeObject(map) : null;
}
