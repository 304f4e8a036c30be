using System;
using System.Collections.Generic;
using System.Threading;
using System.Threading.Tasks;

namespace Engine;

/// <summary>
/// What other threads do for the game while it goes on. Where nobody looks, each frame waits for what was begun before it: how
/// fast a machine is, and how busy, must not change what happens.
/// </summary>
public static class Background
{
    /// <summary>Whatever takes longer than this needs the main thread itself, or hears nothing from its server.</summary>
    private static readonly TimeSpan Patience = TimeSpan.FromSeconds(20);

    private static readonly object Gate = new();
    private static readonly List<Work> UnderWay = [];

    /// <summary>Disposed of when the work is over and its results can be seen.</summary>
    /// <param name="name">By which it can be told apart; an address for what is asked of a server.</param>
    public static IDisposable Begin(string name = "")
    {
        var work = new Work(name);
        lock (Gate)
            UnderWay.Add(work);
        return work;
    }

    public static T Watch<T>(T task) where T : Task
    {
        var work = Begin();
        task.ContinueWith(_ => work.Dispose(), CancellationToken.None, TaskContinuationOptions.ExecuteSynchronously, TaskScheduler.Default);
        return task;
    }

    /// <summary>Somebody keeps the work waiting on purpose: the frames go on until he lets go.</summary>
    /// <param name="isMeant">Chooses it by its name.</param>
    public static IDisposable? Hold(Predicate<string> isMeant)
    {
        lock (Gate)
        {
            if (UnderWay.Find(work => !work.IsHeld && isMeant(work.Name)) is not { } found)
                return null;
            found.IsHeld = true;
            Monitor.PulseAll(Gate);
            return new Release(found);
        }
    }

    /// <summary>Waits for all that is under way and not held.</summary>
    public static void Finish()
    {
        lock (Gate)
        {
            while (UnderWay.Exists(static work => !work.IsHeld))
            {
                if (!Monitor.Wait(Gate, Patience))
                    UnderWay.ForEach(static work => work.IsHeld = true);
            }
        }
    }

    private sealed class Work(string name) : IDisposable
    {
        public string Name => name;

        public bool IsHeld { get; set; }

        public void Dispose()
        {
            lock (Gate)
            {
                UnderWay.Remove(this);
                Monitor.PulseAll(Gate);
            }
        }
    }

    private sealed class Release(Work work) : IDisposable
    {
        public void Dispose()
        {
            lock (Gate)
                work.IsHeld = false;
        }
    }
}
