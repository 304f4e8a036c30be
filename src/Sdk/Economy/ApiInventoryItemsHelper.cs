using System;
using Vandrel.KZ.Mediator.Utils;
using Vandrel.KZ.Tools;

namespace Vandrel.KZ.Mediator.Tallyhouse.Inventory;

/// <summary>What the game's item bindings call.</summary>
public static class ApiInventoryItemsHelper
{
    private static InventoryItemListController? controller;

    static ApiInventoryItemsHelper() => SdkHelper.Ended += () => controller = null;

    public static void Inject(InventoryItemListController controller) => ApiInventoryItemsHelper.controller = controller;

    /// <exception cref="KZNotFoundValueException">The settings name no such item.</exception>
    public static KZInventoryItem? GetItemById(Guid id) => SdkStateChecker.CheckInitComplete("get item by id") ? controller!.GetItemById(id) : null;
}
