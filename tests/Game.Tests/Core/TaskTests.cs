using System;
using System.Collections.Generic;
using System.Linq;
using Engine;
using SharedCore;
using Task = SharedCore.Task;

namespace Game.Tests.Core;

public class TaskTests : GameTest
{
    private readonly List<string> calls = [];

    [Fact]
    public void ASequenceSpendsTheFramesTimeOnceAndAParallelChildWaitsForNobody()
    {
        var root = new Task();
        Assert.False(root.finished());
        root.then(Noted("a", 1)).then(Noted("b", 1)).thenAlso(Noted("side", 3)).then(Noted("c", 2));
        Assert.False(root.update(0.5));
        Assert.Equal(["a 0.5", "b 0", "c 0"], calls);
        Assert.False(root.update(0.5));
        Assert.False(root.update(0.5));
        Assert.True(root.update(0.5));
        Assert.Equal(["side 0.5", "c 0.5", "side 0.5", "side 0.5"], calls.Skip(3));
    }

    [Fact]
    public void EventsComeInOrderAndNewWorkRevivesTheNode()
    {
        var node = Watched(new Task("node"));
        node.update(1);
        node.then(Watched(new Task("child")));
        Assert.False(node.finished());
        node.update(1);
        Assert.Equal(
            ["node start", "node finish", "node all", "child start", "child finish", "child all", "node all"], calls);
    }

    [Fact]
    public void AFixedStepCatchesUpAndKeepsTheRest()
    {
        var node = Noted("tick", 100).localInterval(1);
        for (var i = 0; i < 4; i++)
            node.update(0.5);
        node.update(2.5);
        Assert.Equal(["tick 0", "tick 1", "tick 1", "tick 1", "tick 1"], calls);
        Assert.Equal(4, node.localElapsed());
    }

    [Fact]
    public void NowSuspendsWhatRunsAndCancellingGoesFromTheLeavesUp()
    {
        var root = Watched(new Task("root"));
        root.then(Watched(new Task("a", infinite: true))).then(Watched(new Task("b", infinite: true)));
        root.also(Watched(new Task("c", infinite: true)));
        root.update(1);
        root.update(1);
        calls.Clear();
        root.now(Watched(new Task("urgent")));
        root.update(1);
        Assert.Equal(["a suspend", "urgent start", "urgent finish", "urgent all", "a resume"], calls);

        calls.Clear();
        root.cancel();
        Assert.Equal(["a cancel", "c cancel", "root cancel"], calls);
        Assert.True(root.finished());
    }

    [Fact]
    public void AnExceptionTravelsUpToWhoeverTakesIt()
    {
        var root = new Task();
        var broken = true;
        root.then("middle").recent()!.then("inner", (_, _) => !broken ? true : throw new InvalidOperationException("no"));
        Assert.Throws<InvalidOperationException>(() => root.update(1));
        root.onException += (task, exception) => calls.Add($"{task.name()} {exception.Message}");
        root.update(1);
        Assert.Equal(["root no"], calls);
        broken = false;
        Assert.True(root.update(1));
    }

    [Fact]
    public void ARoutineAsATaskEndsAlsoWhenItFailsOrItsHostIsGone()
    {
        var host = new SceneObject("host").AddComponent<CoroutineExecutor>();
        var root = new Task();
        root.onException += (_, exception) => calls.Add(exception.InnerException!.Message);
        root.then("fails", new CoroutineTaskAdapter(host, Failing()));
        Assert.False(root.update(1));
        Step();
        root.update(1);
        Assert.True(root.update(1));
        Assert.Equal(["broken"], calls);
        Assert.Single(TakeErrors());

        root.then("orphan", new CoroutineTaskAdapter(host, Endless()));
        Assert.False(root.update(1));
        host.Enabled = false;
        Assert.True(root.update(1));

        static IEnumerator<Wait> Failing()
        {
            yield return Wait.Frame;
            throw new InvalidOperationException("broken");
        }

        static IEnumerator<Wait> Endless()
        {
            while (true)
                yield return Wait.Frame;
        }
    }

    [Fact]
    public void LocksAreSharedAndAlwaysGivenBack()
    {
        Messenger.AddListener<string>(LockWrapper.LockEvent, key => calls.Add("lock " + key));
        Messenger.AddListener<string>(LockWrapper.UnlockEvent, key => calls.Add("unlock " + key));
        var first = new Task(new LockWrapper("door")).then("inside", infinite());
        var second = new Task(new LockWrapper("door"));
        first.update(1);
        second.update(1);
        Assert.True(LockWrapper.Locked("door"));
        first.cancel();
        Assert.Equal(["lock door", "unlock door"], calls);

        static TaskAction infinite() => (_, _) => false;
    }

    private Task Noted(string name, int steps) => new(name, (_, dt) =>
    {
        calls.Add($"{name} {dt}");
        return --steps <= 0;
    });

    private Task Watched(Task task)
    {
        task.onStart += t => calls.Add(t.name() + " start");
        task.onFinish += t => calls.Add(t.name() + " finish");
        task.onFinishAll += t => calls.Add(t.name() + " all");
        task.onSuspend += t => calls.Add(t.name() + " suspend");
        task.onResume += t => calls.Add(t.name() + " resume");
        task.onCancel += t => calls.Add(t.name() + " cancel");
        return task;
    }
}
