using Net.Vandrel.Services.Tallyhouse;
using Newtonsoft.Json;

namespace Vandrel.KZ.Mediator.Tallyhouse.Payments;

/// <summary>Turns the ledger's id of a product into the product's id in this build's store.</summary>
public delegate string StoreIdentifierPolicyDelegate(string storeId);

/// <summary>A package of the ledger, with what the store of this platform says about it.</summary>
public sealed class PackageContainer(MultiStorePackage package, string storeSpecificId)
{
    public string StoreSpecificId { get; set; } = storeSpecificId;

    [JsonRequired]
    public MultiStorePackage Package { get; } = package;

    public LocalizedPackage LocalizedPackage { get; set; } = new();

    public bool IsAvailableToPurchase { get; set; } = true;
}

/// <summary>Empty until the store has been initialised once.</summary>
public sealed record LocalizedPackage(string? LocalizedTitle, string? LocalizedDescription, string? LocalizedPriceString, int LocalizedPriceCents)
{
    public LocalizedPackage()
        : this(null, null, null, 0) { }
}
