using System;
using System.Collections.Generic;
using Vandrel.KZ.Mediator.Tallyhouse;
using Vandrel.KZ.Mediator.Tallyhouse.Inventory;
using Vandrel.KZ.Mediator.Utils;
using Vandrel.KZ.Tools;

namespace Vandrel.KZ;

/// <summary>What the ledger keeps for the player. Changes show at once and are sent when they can be. No bucket's name means the primary one.</summary>
public static class KZInventory
{
    private static IInventoryMediator? controller;
    private static ExternalTransactionsController? externalTransactionsController;
    private static Func<Guid, long>? customItemsAmount;

    static KZInventory() => SdkHelper.Ended += () =>
    {
        (controller, externalTransactionsController, customItemsAmount) = (null, null, null);
        (OnInventoryUpdated, OnLedgerAnswered, OnDetachedBucketReceived) = (null, null, null);
    };

    /// <summary>The inventory is another than the game's own changes have made it.</summary>
    public static event Action? OnInventoryUpdated;

    /// <summary>The ledger has done something for the player or said what he has. The next request has not left yet.</summary>
    public static event Action? OnLedgerAnswered;

    /// <summary>A bucket of a former self, which is dropped right afterwards.</summary>
    public static event Action<KZBucket>? OnDetachedBucketReceived;

    public static KZUserInventory Inventory => For("get inventory", failure => throw failure)!.GetLocalApiInventory();

    /// <summary>For games that keep their goods elsewhere: what formulas and events take for the player's amount of an item.</summary>
    public static Func<Guid, long>? CustomItemsAmount
    {
        get => customItemsAmount;
        set => customItemsAmount = SdkStateChecker.CheckNotInit("custom item amount delegate") ? value : customItemsAmount;
    }

    public static void Inject(IInventoryMediator controller)
    {
        KZInventory.controller = controller;
        controller.OnInventoryUpdated += () => SafeCallbackAfterInit.Call(OnInventoryUpdated);
        controller.OnLedgerAnswered += () => SafeCallbackAfterInit.Call(OnLedgerAnswered);
        controller.OnDetachedBucketReceived += bucket => SafeCallbackAfterInit.Call(OnDetachedBucketReceived, new KZBucket(bucket));
    }

    public static void Inject(ExternalTransactionsController controller) => externalTransactionsController = controller;

    public static int GetItemAmount(KZInventoryItem goodType, string? bucket = null) => For("get item amount")?.GetItemAmount(goodType, bucket) ?? 0;

    public static KZItemStanding GetStanding(Guid itemId) => For("get item amount")?.GetStanding(itemId) ?? default;

    public static void RetrieveServerInventory(Action<KZUserInventory>? onSuccess, Action<Exception>? onFail)
    {
        if (SdkStateChecker.CheckLogInComplete("retrieve server inventory", SafeCallback.Wrap(onFail)))
            controller!.RetrieveInventory(SafeCallback.Wrap(onSuccess), SafeCallback.Wrap(onFail));
    }

    public static void GrantItems(List<KZInventoryItemAmountPair> items, string? bucketId = null, Guid? overrideTransactionId = null) =>
        For("grant items")?.GrantItems(items, bucketId, overrideTransactionId);

    public static void GrantItems(KZInventoryItemAmountPair item, string? bucketId = null, Guid? overrideTransactionId = null) =>
        GrantItems([item], bucketId, overrideTransactionId);

    public static void DisposeItems(List<KZInventoryItemAmountPair> items, string? bucketId = null, Guid? overrideTransactionId = null) =>
        For("dispose items")?.DisposeItems(items, bucketId, overrideTransactionId);

    public static void DisposeItems(KZInventoryItemAmountPair item, string? bucketId = null, Guid? overrideTransactionId = null) =>
        DisposeItems([item], bucketId, overrideTransactionId);

    public static void TradeItems(
        List<KZInventoryItemAmountPair> grantItems, List<KZInventoryItemAmountPair> disposeItems, string? grantToBucket, string? disposeFromBucket,
        Guid? overrideTransactionId = null) =>
        For("trade items")?.ExchangeItems(grantItems, disposeItems, grantToBucket, disposeFromBucket, overrideTransactionId);

    public static void DropBucket(string? bucketId = null) => For("drop bucket")?.DropBucket(bucketId);

    /// <summary>Has a change counted that the ledger never hears of.</summary>
    public static void CreateCustomTransaction(
        Dictionary<Guid, long> balanceBefore, Dictionary<Guid, long> source, Dictionary<Guid, long> sink, Guid? transactionId = null, Guid? packageId = null)
    {
        if (SdkStateChecker.CheckInitComplete("create custom transaction"))
            externalTransactionsController!.CreateCustomTransaction(balanceBefore, source, sink, transactionId, packageId);
    }

    private static IInventoryMediator? For(string action, Action<Exception>? onFail = null) => SdkStateChecker.CheckInitComplete(action, onFail) ? controller : null;
}
