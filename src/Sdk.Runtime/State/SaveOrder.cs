using System;
using System.Collections.Concurrent;
using System.IO;
using System.Threading;

namespace Vandrel.KZ.Core.Persistence;

/// <summary>
/// Keeps the saves of one file in the order in which they were asked for: some take longer to prepare than others, and an
/// older state must never replace a newer one.
/// </summary>
internal sealed class SaveOrder
{
    private static readonly ConcurrentDictionary<string, SaveOrder> Files = new();

    private readonly Lock turn = new();
    private long last;
    private long done;

    public static SaveOrder Of(string path) => Files.GetOrAdd(Path.GetFullPath(path), _ => new SaveOrder());

    public long TakeNumber() => Interlocked.Increment(ref last);

    /// <summary>Does nothing when something newer, or this itself, has already been done.</summary>
    public void Do(long number, Action change)
    {
        lock (turn)
        {
            if (number <= done)
                return;
            done = number;
            change();
        }
    }
}
