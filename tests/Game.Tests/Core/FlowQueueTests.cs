using System.Collections.Generic;
using SharedCore;

namespace Game.Tests.Core;

public class FlowQueueTests : GameTest
{
    private readonly List<string> calls = [];

    [Theory]
    [InlineData(false, "start c b a done")]
    [InlineData(true, "start c b a d done")]
    public void TheSmallestNumberRunsFirst(bool parallel, string order)
    {
        FlowQueueOperatorBase queue = parallel ? new FlowQueueOperatorParallel() : new FlowQueueOperatorSequential();
        queue.OnStartQueue += () => calls.Add("start");
        queue.OnCompleted += () => calls.Add("done");
        queue.AddOperation(Action("a", 1));
        queue.AddOperation(Action("b", 1));
        queue.AddOperation(Action("c", 0));
        if (parallel)
            queue.AddOperation(Action("d", 7));
        Assert.Empty(calls);
        queue.ManualUpdate(1);
        Assert.Equal(order, string.Join(' ', calls));
    }

    [Fact]
    public void WorkThatArrivesLateWaitsEvenIfItIsUrgentAndCancellingGivesLocksBack()
    {
        var queue = new FlowQueueOperatorParallel();
        queue.AddOperation(new TaskFlowOperation(new Task(new LockWrapper("map")).then("wait", new BlockForSeconds(10)), 5));
        queue.ManualUpdate(1);
        queue.AddOperation(Action("urgent", 0));
        queue.ManualUpdate(1);
        Assert.Empty(calls);
        Assert.True(LockWrapper.Locked("map"));

        queue.Cancel();
        Assert.False(LockWrapper.Locked("map"));
        Assert.False(queue.HasCurrentOrQueuedOperation());
        queue.ManualUpdate(1);
        Assert.Empty(calls);
    }

    private ActionFlowOperation Action(string name, int priority) => new(() => calls.Add(name), priority, name);
}
