using System;
using System.Collections.Generic;
using Net.Vandrel.Services.Tallyhouse;

namespace Vandrel.KZ.Mediator.Tallyhouse.Inventory;

/// <summary>A change of the inventory, which is kept until the ledger has made or refused it.</summary>
public abstract class InventoryChangeRequest : TallyhouseQueueRequestProcessable, ISetable<InventoryController>
{
    protected InventoryController inventoryController { get; private set; } = null!;

    public override bool IsSerializable() => true;

    public void SetValue(InventoryController controller) => inventoryController = controller;
}

/// <summary>A change of some items in one bucket.</summary>
public abstract class ItemsRequest : InventoryChangeRequest
{
    public Guid? TransactionId { get; init; }

    public List<ItemUnit> Items { get; init; } = [];

    public BucketID? Bucket { get; init; }
}

/// <summary>Puts items into a bucket, which is made if there is none.</summary>
public sealed class GrantItemsRequest : ItemsRequest
{
    public override bool OnAddedToQueue(out TallyhouseTransaction? transaction) => inventoryController.GrantAddedToQueue(Items, Bucket, TransactionId, out transaction);

    public override void Process(Action onSuccess, Action<Exception> onFail) => inventoryController.ProcessGrant(Items, Bucket, onSuccess, onFail);
}

/// <summary>Takes items out of a bucket.</summary>
public sealed class DisposeItemsRequest : ItemsRequest
{
    public override bool OnAddedToQueue(out TallyhouseTransaction? transaction) => inventoryController.DisposeAddedToQueue(Items, Bucket, TransactionId, out transaction);

    public override void Process(Action onSuccess, Action<Exception> onFail) => inventoryController.ProcessDispose(Items, Bucket, onSuccess, onFail);
}

/// <summary>Takes some items and gives others, or does neither.</summary>
public sealed class TradeRequest : InventoryChangeRequest
{
    public Guid? TransactionId { get; init; }

    public List<ItemUnit> GrantItems { get; init; } = [];

    public List<ItemUnit> DisposeItems { get; init; } = [];

    public BucketID? ToBucket { get; init; }

    public BucketID? FromBucket { get; init; }

    public override bool OnAddedToQueue(out TallyhouseTransaction? transaction) =>
        inventoryController.TradeAddedToQueue(GrantItems, DisposeItems, ToBucket, FromBucket, TransactionId, out transaction);

    public override void Process(Action onSuccess, Action<Exception> onFail) =>
        inventoryController.ProcessTrade(GrantItems, DisposeItems, ToBucket, FromBucket, onSuccess, onFail);
}

/// <summary>Deletes a bucket and its contents.</summary>
public sealed class DropBucketRequest : InventoryChangeRequest
{
    public required BucketID BucketId { get; init; }

    public bool IsDetachedBucket { get; init; }

    public override bool OnAddedToQueue(out TallyhouseTransaction? transaction) =>
        base.OnAddedToQueue(out transaction) && inventoryController.DropBucketAddedToQueue(BucketId);

    public override void Process(Action onSuccess, Action<Exception> onFail) => inventoryController.ProcessDropBucket(BucketId, IsDetachedBucket, onSuccess, onFail);
}
