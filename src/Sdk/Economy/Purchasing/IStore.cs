using System.Collections.Generic;

namespace Vandrel.KZ.Purchasing;

/// <summary>Somebody who takes money for products. He answers through the callback, on the main thread.</summary>
public interface IStore
{
    void Initialize(IStoreCallback callback);

    void RetrieveProducts(IReadOnlyList<ProductDefinition> products);

    void Purchase(ProductDefinition product, string? developerPayload);

    /// <summary>The buyer has what he paid for.</summary>
    void FinishTransaction(ProductDefinition product, string transactionId);
}

/// <summary>What a store has to say.</summary>
public interface IStoreCallback
{
    void OnProductsRetrieved(List<ProductDescription> products);

    void OnSetupFailed(InitializationFailureReason reason);

    void OnPurchaseSucceeded(string storeSpecificId, string receipt, string transactionId);

    void OnPurchaseFailed(string storeSpecificId, PurchaseFailureReason reason, string? message = null);
}

/// <summary>Brings a store of its own, where that can be used.</summary>
public abstract class PurchasingModule
{
    /// <summary>Those that it has registered, by their names.</summary>
    public Dictionary<string, IStore> Stores { get; } = [];

    public abstract void Configure();

    protected void RegisterStore(string name, IStore store) => Stores[name] = store;
}
