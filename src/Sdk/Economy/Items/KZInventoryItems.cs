using System;
using System.Collections.Generic;
using System.Diagnostics.CodeAnalysis;
using Vandrel.KZ.Mediator.Tallyhouse.Inventory;

namespace Vandrel.KZ;

/// <summary>The kinds of item that the ledger counts.</summary>
public static class KZInventoryItems
{
    public static IEnumerable<KZInventoryItem>? GetAllAvailableItems() => ApiInventoryItemsHelper.GetAllAvailableItems();

    public static KZInventoryItem? GetItemById(Guid id) => ApiInventoryItemsHelper.GetItemById(id);

    public static KZInventoryItem? GetItemByName(string name) => ApiInventoryItemsHelper.GetItemByName(name);

    public static bool TryGetItemById(Guid id, [NotNullWhen(true)] out KZInventoryItem? item) => ApiInventoryItemsHelper.TryGetItemById(id, out item);

    public static bool TryGetItemByName(string name, [NotNullWhen(true)] out KZInventoryItem? item) => ApiInventoryItemsHelper.TryGetItemByName(name, out item);
}
