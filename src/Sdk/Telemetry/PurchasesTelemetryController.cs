using System.Collections.Generic;
using System.Linq;
using Net.Vandrel.Services.Tallyhouse;
using Vandrel.KZ.Core;

namespace Vandrel.KZ.Mediator.Telemetry;

/// <summary>What the player has bought, in a range of windows of a bucket. 0 is the current window.</summary>
public interface IPurchasesTelemetry
{
    long GetPurchaseTransactionsHistory(string bucketName, long from, long till);

    /// <summary>In the currency of the package prices, whichever currency the player paid in.</summary>
    double GetPurchaseRevenueHistory(string bucketName, long from, long till);
}

/// <summary>Counts purchases and what they cost.</summary>
public sealed class PurchasesTelemetryController(IReadOnlyList<ITelemetryBucketManager> bucketGetters)
    : BaseTelemetryController<PurchasesTelemetryBucketInstance>(bucketGetters, KZPath.User.PurchasesTelemetry), IPurchasesTelemetry
{
    public void OnPurchase(MultiStorePackage purchasedPackage) => Count(window =>
    {
        window.Transactions++;
        window.Amount += purchasedPackage.AnchorCost / 100.0;
    });

    public long GetPurchaseTransactionsHistory(string bucketName, long from, long till) =>
        Iterate(from, till, bucketName).Sum(window => (long)window.Transactions);

    public double GetPurchaseRevenueHistory(string bucketName, long from, long till) => Iterate(from, till, bucketName).Sum(window => window.Amount);
}

public sealed class PurchasesTelemetryBucketInstance : TelemetryBucketInstance
{
    public int Transactions { get; set; }

    public double Amount { get; set; }
}
