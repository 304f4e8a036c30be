using System;
using System.Collections.Generic;
using System.Linq;
using Net.Vandrel.Services.Tallyhouse;

namespace Vandrel.KZ;

/// <summary>So many of one item.</summary>
public sealed record KZInventoryItemAmountPair(KZInventoryItem Item, int Amount);

/// <summary>So many of an item that the settings need not know.</summary>
public readonly record struct KZGenericInventoryItemAmountPair(Guid ItemId, int Amount)
{
    public KZGenericInventoryItemAmountPair(ItemUnit unit)
        : this(unit.Item.Id, unit.Amount) { }

    internal static KZGenericInventoryItemAmountPair[] Of(List<ItemUnit> units) => [.. units.Select(unit => new KZGenericInventoryItemAmountPair(unit))];
}
