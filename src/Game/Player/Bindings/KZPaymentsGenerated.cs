using Vandrel.KZ.Mediator.Tallyhouse;
using Vandrel.KZ.Purchasing;

namespace Vandrel.KZ;

/// <summary>Buys a package for money, and tells analytics where the player stood. Its record is made from <c>events.columns</c>.</summary>
public static partial class KZPaymentsGenerated
{
    public static void Purchase(
        Guid id, string? bucket, Guid? transactionId, AnalyticsData analyticsData, Action<PurchaseEvent>? onSuccess, Action<Exception>? onFail) =>
        ApiPaymentsHelper.Purchase(id, bucket, transactionId, analyticsData.ToVariables(), onSuccess, onFail);

    /// <summary>For goods that the game keeps itself: the ledger lets go of them at once.</summary>
    public static void PurchaseAndDispose(
        Guid id, string? bucket, Guid? transactionId, bool disposeAll, List<KZInventoryItemAmountPair>? disposeItems,
        AnalyticsData analyticsData, Action<PurchaseEvent>? onSuccess, Action<Exception>? onFail) =>
        ApiPaymentsHelper.PurchaseAndDispose(id, bucket, transactionId, disposeAll, disposeItems, analyticsData.ToVariables(), onSuccess, onFail);
}
