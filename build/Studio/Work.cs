using System;
using System.Collections.Concurrent;
using System.Collections.Generic;
using System.Threading.Tasks;

namespace Studio;

/// <summary>Spreads work over the cores and finishes all of it, so that one build names every mistake.</summary>
internal static class Work
{
    /// <exception cref="AggregateException">What went wrong, if anything did.</exception>
    public static TMade[] Each<TItem, TMade>(IReadOnlyList<TItem> items, Func<TItem, TMade> make)
    {
        TMade[] made = new TMade[items.Count];
        ConcurrentQueue<Exception> failures = [];
        Parallel.For(0, items.Count, i =>
        {
            try
            {
                made[i] = make(items[i]);
            }
            catch (Exception failure)
            {
                failures.Enqueue(failure);
            }
        });
        return failures.IsEmpty ? made : throw new AggregateException(failures);
    }
}
