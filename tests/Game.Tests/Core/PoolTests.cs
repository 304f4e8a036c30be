using System.Collections.Generic;
using System.Linq;
using System.Numerics;
using System.Threading;
using Engine;

namespace Game.Tests.Core;

public class PoolTests : GameTest
{
    private readonly ObjectPoolManager manager;

    public PoolTests()
    {
        Write(
            ("templates/Spark.template", "object Spark\n  Transform\n    position 5 5 0\n    scale 2\n  Counter\n"),
            ("templates/other/Spark.template", "object Spark\n"),
            ("templates/Slow.template", "object Slow\n  Sleeper\n"),
            ("templates/Pools.template", """
                object Pools
                  ObjectPoolManager
                  object Sparks
                    ObjectPool
                      prefab Spark
                      startSize 3
                      categories [board]
                  object Nothing
                    ObjectPool
                  object Slow
                    ObjectPool
                      prefab Slow
                      startSize 20
                """));
        manager = EngineObject.Instantiate(Assets.Load<ObjectPoolManager>("Pools")!);
        manager.IntentionalDestroy = true;
    }

    [Fact]
    public void ACopyIsUsedAgainAsIfItWereNew()
    {
        var parent = new SceneObject("parent").Transform;
        parent.Position = new Vector3(1, 0, 0);
        var sparks = Enumerable.Range(0, 4).Select(_ => parent.Retrieve("Sparks")!).ToList();
        var pool = manager.GetPool("Sparks")!;
        Assert.Equal((4, 4), (pool.Size, pool.ActiveCount));
        Assert.Equal((new Vector3(1, 0, 0), new Vector3(2)), (sparks[1].Transform.Position, sparks[1].Transform.LocalScale));

        sparks[1].Transform.LocalScale = Vector3.One;
        sparks[1].Recycle();
        sparks[1].Recycle();
        Assert.Equal((4, 3, false), (pool.Size, pool.ActiveCount, sparks[1].ActiveInHierarchy));
        Assert.Same(sparks[1], parent.Retrieve("Sparks", new Vector3(0, 7, 0), scaleBy: 3));
        Assert.Equal((new Vector3(0, 7, 0), new Vector3(6)), (sparks[1].Transform.Position, sparks[1].Transform.LocalScale));
        Assert.Equal("in out out in ", sparks[1].GetComponent<Counter>()!.Heard);

        EngineObject.DestroyNow(sparks[0]);
        Assert.Equal((3, 3), (pool.Size, pool.ActiveCount));
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void CopiesInUseOutliveTheirPool(bool isDestroyed)
    {
        var pool = manager.GetPool("Sparks")!;
        var spark = pool.Retrieve()!;
        spark.Transform.SetParent(null);
        pool.StartRoutine(pool.MultiFrameInitialize());
        if (isDestroyed)
            EngineObject.DestroyNow(pool.SceneObject);
        else
            manager.TearDownCategories(["board"]);
        EngineObject.DestroyNow(manager.SceneObject);
        Assert.True(spark.ActiveInHierarchy);
        Assert.Equal([spark], Find.All<PooledObject>(includeInactive: true).Select(copy => copy.SceneObject));
        spark.Recycle();
        Step();
        Assert.True(spark == null);
    }

    [Fact]
    public void PoolsFillUpWithoutHoldingAFrameOrEachOther()
    {
        var seen = new List<float>();
        manager.LoadPercent.Connect(seen.Add);
        Step(3);
        var slow = manager.GetPool("Slow")!;
        Assert.InRange(slow.Size, 1, 19);
        StepUntil(() => manager.LoadPercent.Value == 1);
        Assert.Equal((3, 20), (manager.GetPool("Sparks")!.Size, slow.Size));
        Assert.Equal(seen.Order(), seen);
        Assert.Equal(["Failed to load: Nothing"], TakeErrors());
        Assert.Null(ObjectPoolManagerExtension.Retrieve("Nothing"));
        Assert.Null(ObjectPoolManagerExtension.Retrieve("nobody"));
        Assert.Equal(["Failed to load: Nothing", "Failed to find pool: [nobody]"], TakeErrors());
    }

    [Fact]
    public void TemplatesOfOneNameHaveAPoolEach()
    {
        var (one, other) = (Assets.Load<SceneObject>("Spark")!, Assets.Load<SceneObject>("other/Spark")!);
        Assert.NotNull(one.Retrieve()!.GetComponent<Counter>());
        Assert.Null(other.Retrieve()!.GetComponent<Counter>());
        Assert.Same(manager.GetPool(one), manager.GetPool(one));
    }

    private sealed class Counter : PooledComponentInterface
    {
        [Runtime]
        public string Heard = "";

        public override void OnRetrieve() => Heard += "in ";

        public override void OnRecycle() => Heard += "out ";
    }

    private sealed class Sleeper : Component
    {
        protected override void OnCreated() => Thread.Sleep(6);
    }
}
