using System.Collections.Generic;
using System.Linq;
using System.Runtime.CompilerServices;
using Net.Vandrel.Services.Tallyhouse;

namespace Vandrel.KZ.Mediator.Tallyhouse.Inventory.Extensions;

/// <summary>Buckets are equal if they have the same version and the same number of units. Amounts are not compared.</summary>
public sealed class BucketComparer : IEqualityComparer<List<Bucket>>, IEqualityComparer<Bucket>
{
    public bool Equals(List<Bucket>? sourceBuckets, List<Bucket>? targetBuckets) =>
        sourceBuckets!.TrueForAll(source => Equals(source, targetBuckets!.Find(target => target.Id.Bucket == source.Id.Bucket)));

    public bool Equals(Bucket? source, Bucket? target) =>
        source != null && target != null && source.Version == target.Version && source.Goods.Count == target.Goods.Count;

    public int GetHashCode(List<Bucket> list) => RuntimeHelpers.GetHashCode(list);

    public int GetHashCode(Bucket bucket) => RuntimeHelpers.GetHashCode(bucket);
}

/// <summary>Inventories are equal if all their buckets are.</summary>
public sealed class InventoryComparer(IEqualityComparer<List<Bucket>> bucketComparer) : IEqualityComparer<UserInventory>
{
    public bool Equals(UserInventory? source, UserInventory? target) =>
        source!.Primary?.Version == target!.Primary?.Version && source.Primary?.Goods.Count == target.Primary?.Goods.Count
        && source.Additional.Count == target.Additional.Count && source.Detached.Count == target.Detached.Count
        && bucketComparer.Equals(source.Additional, target.Additional) && bucketComparer.Equals(source.Detached, target.Detached);

    public int GetHashCode(UserInventory inventory) => RuntimeHelpers.GetHashCode(inventory);
}

/// <summary>Compares buckets like <see cref="BucketComparer"/>, but in the form that the game gets.</summary>
public sealed class KZBucketComparer : IEqualityComparer<KZBucket[]>, IEqualityComparer<KZBucket>
{
    public bool Equals(KZBucket[]? sourceBuckets, KZBucket[]? targetBuckets) =>
        sourceBuckets!.All(source => targetBuckets!.Where(target => target.Id == source.Id).Take(1).Any(target => Equals(source, target)));

    public bool Equals(KZBucket source, KZBucket target) =>
        source.Goods.Length == target.Goods.Length && source.Version == target.Version
        && (InventoryController.IsMainBucketId(source.Id) ? InventoryController.IsMainBucketId(target.Id) : source.Id == target.Id);

    public int GetHashCode(KZBucket[] array) => RuntimeHelpers.GetHashCode(array);

    public int GetHashCode(KZBucket bucket) => bucket.GetHashCode();
}
