using BenchmarkDotNet.Attributes;
using SharedCore;

namespace Bench;

/// <summary>A broadcast with one argument. Aims: 100 ns for 50 listeners, growing with their number, and nothing allocated.</summary>
[MemoryDiagnoser]
[ShortRunJob]
public class Broadcasts
{
    private static readonly EventKey<int> Rang = new("Bench.Rang");
    private int heard;

    [Params(5, 50, 500)]
    public int Listeners;

    [GlobalSetup]
    public void Listen()
    {
        for (var i = 0; i < Listeners; i++)
            Rang.AddListener(Hear);
    }

    [Benchmark]
    public int Broadcast()
    {
        Rang.Broadcast(1);
        return heard;
    }

    private void Hear(int count) => heard += count;
}
