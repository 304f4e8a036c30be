using System;
using System.Collections.Generic;
using System.Linq;
using Vandrel.KZ.Mediator.Utils;

namespace Vandrel.KZ.Mediator.Controller;

/// <summary>
/// Sends what waits in a controller's state: the oldest first, one at a time, each until it has been answered. Whoever sends
/// says once how that ended, with <see cref="Done"/> or <see cref="TryLater"/>; until then nothing else leaves.
/// </summary>
/// <param name="waiting">The list of the state, from which nothing leaves before its answer, so that it outlives the run.</param>
/// <param name="save">Is told what has come into the list, or left it.</param>
public sealed class Outbox<T>(List<T> waiting, Action<T> save, Action<T> send) where T : class
{
    /// <summary>Chooses another than the oldest, or none for now.</summary>
    public Func<T?> Next { get; init; } = () => waiting.FirstOrDefault();

    /// <summary>How long it waits after a call without an answer.</summary>
    public DeferredCall Retries { get; init; } = new();

    public bool IsStarted { get; private set; }

    /// <summary>It is on its way, or waits for its next try.</summary>
    public T? Current { get; private set; }

    /// <returns>False if it had been started before.</returns>
    public bool Start()
    {
        if (IsStarted)
            return false;
        IsStarted = true;
        SendNext();
        return true;
    }

    public void Add(T item)
    {
        waiting.Add(item);
        save(item);
        SendNext();
    }

    public void Remove(T item)
    {
        if (waiting.Remove(item))
            save(item);
    }

    public void SendNext()
    {
        if (!IsStarted || Current != null || Next() is not { } next)
            return;
        Current = next;
        send(next);
    }

    /// <summary>It was accepted, or would be refused for ever.</summary>
    /// <param name="stays">It has changed since it left, and is sent again.</param>
    public void Done(bool stays = false)
    {
        if (!stays)
            Remove(Current!);
        Retries.Reset();
        GoOn();
    }

    /// <summary>There was no answer, or one that may be another tomorrow.</summary>
    public void TryLater() => Retries.Call(GoOn);

    /// <summary>Without a wait, and without a shorter one after the next failure.</summary>
    public void GoOn()
    {
        Current = null;
        SendNext();
    }
}
