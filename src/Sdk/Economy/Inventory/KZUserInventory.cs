using System;
using System.Linq;
using Net.Vandrel.Services.Tallyhouse;

namespace Vandrel.KZ;

/// <summary>The player's inventory at one moment, with the changes that the ledger has not confirmed yet.</summary>
public readonly struct KZUserInventory(UserInventory inventory)
{
    public KZBucket PrimaryBucket { get; } = new(inventory.Primary);

    public KZBucket[] AdditionalBuckets { get; } = [.. inventory.Additional.Select(bucket => new KZBucket(bucket))];
}

/// <summary>Goods that are kept together. A bucket that does not exist has no id.</summary>
public readonly struct KZBucket(Bucket? bucket)
{
    public Guid Version { get; } = bucket?.Version ?? Guid.Empty;

    public string? Id { get; } = bucket?.Id.Bucket;

    public KZGenericInventoryItemAmountPair[] Goods { get; } = KZGenericInventoryItemAmountPair.Of(bucket?.Goods ?? []);
}

/// <summary>What is certain about one item of the primary bucket, and what is under way.</summary>
/// <param name="Confirmed">By the ledger's last word.</param>
/// <param name="Bought">In purchases of which the game has been told. The ledger may have counted them, or not yet.</param>
/// <param name="Unannounced">In purchases of which the game is still to be told. The same.</param>
/// <param name="Leaving">In disposals that the ledger has not confirmed.</param>
public readonly record struct KZItemStanding(int Confirmed, int Bought, int Unannounced, int Leaving);
