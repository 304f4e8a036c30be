using System;
using System.Collections.Concurrent;
using System.Collections.Generic;
using System.Linq;
using System.Threading.Tasks;

namespace Studio;

/// <summary>
/// Spreads work over the cores and finishes all of it, so that one build names every mistake. Work may be spread again
/// inside; parallel queries must not, because they wait for threads that wait for them.
/// </summary>
internal static class Work
{
    /// <exception cref="AggregateException">What went wrong, if anything did.</exception>
    public static void Each<TItem>(IReadOnlyList<TItem> items, Action<TItem> work)
    {
        ConcurrentQueue<Exception> failures = [];
        Parallel.ForEach(items, item =>
        {
            try
            {
                work(item);
            }
            catch (Exception failure)
            {
                failures.Enqueue(failure);
            }
        });
        if (!failures.IsEmpty)
            throw new AggregateException(failures);
    }

    /// <summary>Gives what was made, in the order of the items.</summary>
    /// <exception cref="AggregateException">What went wrong, if anything did.</exception>
    public static TMade[] Each<TItem, TMade>(IReadOnlyList<TItem> items, Func<TItem, TMade> make)
    {
        TMade[] made = new TMade[items.Count];
        Each([.. items.Index()], item => { made[item.Index] = make(item.Item); });
        return made;
    }
}
