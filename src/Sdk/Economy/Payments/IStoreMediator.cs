using System;
using System.Collections.Generic;
using Vandrel.KZ.Mediator.Analytics;
using Vandrel.KZ.Purchasing;

namespace Vandrel.KZ.Mediator.Tallyhouse;

/// <summary>Sells packages for money, and hands out what they deliver.</summary>
public interface IStoreMediator
{
    event Action<KZUnprocessedPurchaseInfo>? OnUnprocessedPaymentComplete;

    void InitStore(Action<KZStore>? onSuccess, Action<Exception>? onFail);

    bool IsStoreInitialized();

    void PurchasePackage(
        Guid packageId, string? bucket, Guid? transactionId, AnalyticsCustomVariables? analyticsData, Action<PurchaseEvent>? onSuccess, Action<Exception>? onFail);

    void PurchasePackageAndDisposeItems(
        Guid packageId, string? bucket, Guid? transactionId, AnalyticsCustomVariables? analyticsData, bool disposeAll,
        List<KZInventoryItemAmountPair>? disposeItems, Action<PurchaseEvent>? onSuccess, Action<Exception>? onFail);

    int GetPurchasesCount();

    KZStore GetStore();

    KZUserSubsAndDeliveries GetUserSubsAndDeliveries();

    void RetrieveUserSubsAndDeliveries(Action<KZUserSubsAndDeliveries>? onSuccess, Action<Exception>? onFail);

    void Collect(Guid packageId, string? bucket, Action<KZUserInventory>? onSuccess, Action<Exception>? onFail);
}
