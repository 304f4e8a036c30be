using System;
using System.Collections.Generic;
using Vandrel.KZ.Mediator.Tallyhouse.Coupons.Requests;
using Vandrel.KZ.Mediator.Tallyhouse.Inventory;
using Vandrel.KZ.Mediator.Tallyhouse.Payments;

namespace Vandrel.KZ.Mediator.Tallyhouse;

/// <summary>May change the queue in any way after a request has failed for good.</summary>
/// <returns>Whether it has.</returns>
public delegate bool TallyhouseQueueModifierOnRequestFail(TallyhouseQueueRequestBase failedRequest, List<TallyhouseQueueRequestBase> queue);

/// <summary>The queue, for those who lay what waits in it over what the ledger has said.</summary>
public interface ITallyhouseQueue
{
    /// <summary>The list itself. Whoever changes it calls <see cref="SaveQueue"/>.</summary>
    List<TallyhouseQueueRequestBase> GetQueue();

    void SaveQueue();

    bool AddQueueRequest(TallyhouseQueueRequestBase request, out TallyhouseTransaction? transaction);
}

/// <summary>Sends a request, and ends it in the way of its kind.</summary>
public interface ITallyhouseVisitor
{
    void Visit(PurchaseCouponRequest request);

    void Visit(ClaimCouponRequest request);

    void Visit(TallyhouseQueueRequestProcessable request);

    void Visit(DisposeItemsSyncRequest request);

    void Visit(SacrificeForTeamRequest request);

    void Visit(CollectRequest request);

    void Visit(BasePurchaseRequest request);
}

/// <summary>A request whose caller waits to hear that it has been given up.</summary>
public interface IFailableRequest
{
    void Failure(Exception exception);
}

/// <summary>A request that is handed the controller through which it works, also after it has been read from the file.</summary>
public interface ISetable<in T>
{
    void SetValue(T controller);
}

/// <summary>Whom a request tells how it ended.</summary>
public interface IRequestCallback<in T>
{
    Action<T>? OnSuccess { get; }

    Action<Exception>? OnFail { get; }
}
