using System;
using System.Collections.Generic;
using System.Diagnostics.CodeAnalysis;
using Vandrel.KZ.Mediator.Controller;

namespace Vandrel.KZ.Mediator.Tallyhouse;

/// <summary>The kinds of item that the settings name, by their ids.</summary>
public sealed class InventoryItemListController : BaseController
{
    private readonly Dictionary<Guid, KZInventoryItem> items = [];

    public InventoryItemListController()
        : base(typeof(Inventory.ApiInventoryItemsHelper), typeof(KZConfig)) => settings!.Items.InventoryItems.ForEach(item => items[item.Id] = item);

    public KZInventoryItem GetItemById(Guid id) =>
        TryGetItemById(id, out var item) ? item : throw new KZNotFoundValueException($"Inventory item with id \"{id}\" doesn't exist!");

    public bool TryGetItemById(Guid id, [NotNullWhen(true)] out KZInventoryItem? item) => items.TryGetValue(id, out item);
}
