using System;
using System.Collections.Generic;
using Vandrel.KZ.Mediator.Analytics;

namespace Vandrel.KZ.Mediator.Tallyhouse;

/// <summary>Sells packages for money.</summary>
public interface IStoreMediator
{
    void PurchasePackage(
        Guid packageId, string? bucket, Guid? transactionId, AnalyticsCustomVariables analyticsData,
        Action<PurchaseEvent>? onSuccess, Action<Exception>? onFail);

    void PurchasePackageAndDisposeItems(
        Guid packageId, string? bucket, Guid? transactionId, AnalyticsCustomVariables analyticsData, bool disposeAll,
        List<KZInventoryItemAmountPair>? disposeItems, Action<PurchaseEvent>? onSuccess, Action<Exception>? onFail);
}

/// <summary>The store's word that a product was bought.</summary>
public sealed record PurchaseEvent(string ProductId, string TransactionId, string Receipt);
