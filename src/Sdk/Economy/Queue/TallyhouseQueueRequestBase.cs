using System;
using Vandrel.KZ.Mediator.Tallyhouse.Inventory;

namespace Vandrel.KZ.Mediator.Tallyhouse;

/// <summary>Something to be asked of the ledger when its turn has come.</summary>
public abstract class TallyhouseQueueRequestBase
{
    private bool unprocessed;
    private bool isCurrentRequest;

    public void SetAsProcessing(bool value) => isCurrentRequest = value;

    /// <summary>It is on its way.</summary>
    public bool IsCurrentRequest() => isCurrentRequest;

    public void SetAsUnprocessed(bool value) => unprocessed = value;

    /// <summary>It has not failed yet, and nobody has been told how it ended.</summary>
    public bool IsNeverProcessed() => unprocessed;

    /// <summary>It outlives the run.</summary>
    public virtual bool IsSerializable() => false;

    /// <summary>Its first try goes ahead of ordinary requests, and does not wait for their next one.</summary>
    public virtual bool IsForceExecute() => false;

    /// <summary>It has one try.</summary>
    public virtual bool IsFailFast() => false;

    public abstract void Process(ITallyhouseVisitor visitor);

    /// <returns>Whether the queue may take it.</returns>
    public virtual bool OnAddedToQueue(out TallyhouseTransaction? transaction)
    {
        transaction = null;
        return true;
    }
}

/// <summary>A request of which the queue needs to know only whether it went well.</summary>
public abstract class TallyhouseQueueRequestProcessable : TallyhouseQueueRequestBase
{
    public override void Process(ITallyhouseVisitor visitor) => visitor.Visit(this);

    public abstract void Process(Action onSuccess, Action<Exception> onFail);
}

/// <summary>A request whose answer the queue has to hand on.</summary>
public abstract class TallyhouseQueueRequestProcessable<T> : TallyhouseQueueRequestBase
{
    public abstract void Process(Action<T> onSuccess, Action<Exception> onFail);
}
