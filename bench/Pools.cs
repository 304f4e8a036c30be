using BenchmarkDotNet.Attributes;
using Engine;
using Game;

namespace Bench;

/// <summary>
/// Taking a copy out of a pool, placing it below another object and giving it back, while others are in use. Aims: 1 µs
/// with 100 in use, nothing allocated, and no more than 5 ns for each further one.
/// </summary>
[MemoryDiagnoser]
[ShortRunJob]
public class Pools
{
    private World world = null!;
    private SceneObject template = null!;
    private Transform parent = null!;

    [Params(0, 100, 1_000)]
    public int InUse;

    [GlobalSetup]
    public void Open()
    {
        ContentTypes.Add(typeof(ObjectPoolManager).Assembly);
        world = new World();
        Assets.Add(new OneFile("templates/Spark.template", "object Spark\n  SpriteRenderer\n  TimedSelfDestroy\n"));
        new SceneObject("Pools").AddComponent<ObjectPoolManager>();
        template = Assets.Load<SceneObject>("Spark")!;
        parent = new SceneObject("Board").Transform;
        for (var i = 0; i < InUse; i++)
            parent.Retrieve(template);
    }

    [GlobalCleanup]
    public void Close() => world.Dispose();

    [Benchmark]
    public void TakeAndGiveBack() => parent.Retrieve(template).Recycle();
}
