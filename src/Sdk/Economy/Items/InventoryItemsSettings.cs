using System.Collections.Generic;

namespace Vandrel.KZ.General;

/// <summary>The kinds of things that the economy counts.</summary>
public sealed class InventoryItemsSettings
{
    public List<KZInventoryItem> InventoryItems { get; set; } = [];
}
