using System.Collections.Generic;

namespace Vandrel.KZ.General;

/// <summary>The kinds of things that a player can own.</summary>
public sealed class InventoryItemsSettings
{
    public List<KZInventoryItem> InventoryItems { get; set; } = [];
}
