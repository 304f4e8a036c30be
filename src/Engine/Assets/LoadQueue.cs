using System;
using System.Collections.Generic;

namespace Engine;

/// <summary>
/// What is still to be done for assets that exist already: members to be filled in, then hooks to be called. Because
/// nothing is filled in before it exists, assets may refer to each other in circles.
/// </summary>
internal sealed class LoadQueue
{
    private readonly Queue<Action> work = new();
    private readonly Stack<Asset> waiting = new();
    private int depth;

    public void Add(Action step) => work.Enqueue(step);

    /// <summary>The asset hears that it is loaded when everything that it refers to is there.</summary>
    public void Announce(Asset asset) => waiting.Push(asset);

    /// <summary>Runs a load to its end, with all that it asks for on the way.</summary>
    public T Complete<T>(Func<T> load)
    {
        var loaded = default(T)!;
        try
        {
            Begin(() => loaded = load());
        }
        finally
        {
            // What the members ask for belongs to this load. A hook begins loads of its own and finds them complete.
            while (depth == 0 && Advance())
                continue;
        }

        return loaded;
    }

    /// <summary>
    /// Leaves what the load asks for on the way to <see cref="Advance"/>, for frames that have time for it. Whoever loads
    /// something meanwhile completes this too, so that nobody gets an asset that lacks some of its members.
    /// </summary>
    public void Begin(Action load)
    {
        depth++;
        try
        {
            load();
        }
        finally
        {
            depth--;
        }
    }

    /// <summary>One more step of the loads that have begun. False when all are complete.</summary>
    public bool Advance()
    {
        if (work.TryDequeue(out var step))
        {
            Begin(step);
            return true;
        }

        CallHooks();
        return false;
    }

    private void CallHooks()
    {
        while (waiting.TryPop(out var asset))
        {
            try
            {
                asset.OnLoaded();
            }
            catch (Exception exception)
            {
                EngineLog.Exception(exception, asset);
            }
        }
    }
}
