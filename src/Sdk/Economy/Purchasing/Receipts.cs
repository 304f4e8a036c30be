using System;
using System.Collections.Generic;
using Newtonsoft.Json;
using Newtonsoft.Json.Linq;

namespace Vandrel.KZ.Purchasing;

public enum GooglePurchaseState
{
    Purchased = 0,
    Cancelled = 1,
    Refunded = 2,
    Deferred = 4,
}

/// <summary>The payload of a receipt, for the two stores whose payloads list purchases.</summary>
public sealed class Receipts
{
    public List<GooglePurchase?> Google { get; init; } = [];

    public List<ApplePurchase?> Apple { get; init; } = [];

    public string? Seal { get; init; }

    public static Receipts Of(Product product) => JsonConvert.DeserializeObject<Receipts>((string)JObject.Parse(product.Receipt)["Payload"]!)!;
}

public sealed record GooglePurchase(string OrderId, string ProductId, string PackageName, DateTime PurchaseTime, GooglePurchaseState PurchaseState, string PurchaseToken);

public sealed record ApplePurchase(
    string TransactionId, string ProductId, int Quantity, DateTime PurchaseDate, string? OriginalTransactionId, DateTime? OriginalPurchaseDate,
    DateTime? CancellationDate, DateTime? SubscriptionExpirationDate);
