namespace Vandrel.KZ;

/// <summary>So many of one item.</summary>
public sealed record KZInventoryItemAmountPair(KZInventoryItem Item, int Amount);
