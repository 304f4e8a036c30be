using BenchmarkDotNet.Attributes;
using SharedCore;

namespace Bench;

/// <summary>
/// One frame of a tree whose tasks all run: groups of ten side by side, each with its own body. Aims: 20 µs for
/// 1,000 tasks, growing with their number, and nothing allocated.
/// </summary>
[MemoryDiagnoser]
[ShortRunJob]
public class TaskTrees
{
    private readonly Task root = new("root", infinite: true);
    private int steps;

    [Params(100, 1_000, 10_000)]
    public int Tasks;

    [GlobalSetup]
    public void Plant()
    {
        for (var i = 0; i < Tasks / 10; i++)
        {
            var group = new Task("group", infinite: true);
            for (var k = 1; k < 10; k++)
                group.also("leaf", Work);
            root.also(group);
        }
    }

    [Benchmark]
    public int Tick()
    {
        root.update(1 / 60.0);
        return steps;
    }

    private bool Work(Task task, double dt)
    {
        steps++;
        return false;
    }
}
