using System.Collections.Generic;

namespace Vandrel.KZ.General;

public sealed class InventoryItemsSettings
{
    public List<KZInventoryItem> InventoryItems { get; set; } = [];
}
