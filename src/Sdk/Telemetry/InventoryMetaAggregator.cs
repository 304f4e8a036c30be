using System;
using System.Collections.Generic;
using System.Diagnostics.CodeAnalysis;
using System.Linq;

namespace Vandrel.KZ.Mediator.Telemetry;

/// <summary>Finds items by what designers have noted on them, such as <c>kind:booster</c>.</summary>
public sealed class InventoryMetaAggregator(IEnumerable<KZInventoryItem> inventoryItems)
{
    private readonly Dictionary<string, List<Guid>> byMeta = inventoryItems
        .SelectMany(item => item.Meta, (item, meta) => (Meta: $"{meta.Key}:{meta.Value}", item.Id))
        .GroupBy(entry => entry.Meta, entry => entry.Id)
        .ToDictionary(group => group.Key, group => group.ToList());

    public bool TryGetItemsByMeta(string meta, [NotNullWhen(true)] out List<Guid>? items) => byMeta.TryGetValue(meta, out items);
}
