using System;
using System.Threading.Tasks;

namespace Backend;

/// <summary>One thing that goes wrong on purpose.</summary>
public sealed class Fault : IDisposable
{
    private readonly TaskCompletionSource end = new(TaskCreationOptions.RunContinuationsAsynchronously);
    private readonly string name;
    private readonly int times;

    internal Fault(string name, int times, Meddling effect) => (this.name, this.times, Effect) = (name, times, effect);

    internal delegate Task<Reply?> Meddling(Fault fault, Func<Task<Reply>> serve);

    /// <summary>How many calls it has struck.</summary>
    public int Hits { get; private set; }

    internal Meddling Effect { get; }

    internal Task Ended => end.Task;

    public void Dispose() => end.TrySetResult();

    internal bool Strikes(Call call)
    {
        if (Ended.IsCompleted || Hits >= times || !call.Is(name))
            return false;
        Hits++;
        return true;
    }
}
