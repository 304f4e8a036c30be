using System.Collections.Generic;
using Engine;

namespace Game.Tests.Core;

public class InputLockTests : GameTest
{
    private readonly ControlAssistant control;
    private readonly FlowQueueOperatorSequential queue = new();

    public InputLockTests()
    {
        control = new SceneObject("hand").AddComponent<ControlAssistant>();
        new SceneObject("root").AddComponent<Glimmerhold>();
    }

    [Fact]
    public void ALockLastsAsLongAsItSaysAndAFrameMore()
    {
        queue.AddOperation(new OperationInputLockForSeconds(0, 1));
        var locks = new List<int>();
        for (var i = 0; i < 6; i++)
        {
            queue.ManualUpdate(0.25f);
            locks.Add(control._uiBlockingRequests);
            Step();
        }

        Assert.Equal([1, 1, 1, 1, 1, 0], locks);
    }

    [Fact]
    public void WhatIsCancelledGivesItsLocksBack()
    {
        queue.AddOperation(new OperationInputLockAdapter(new CoroutineFlowOperation(Endless(), control)));
        queue.ManualUpdate(0);
        Assert.Equal(1, control._uiBlockingRequests);
        queue.Cancel();
        Step(2);
        Assert.Equal(0, control._uiBlockingRequests);

        queue.AddOperation(UIAssistant.CreateDialogDisplayOperation(Endless(), 0, "dialog"));
        queue.ManualUpdate(0);
        Assert.True(ControlAssistant.IsMapButtonInputLocked);
        queue.Cancel();
        Assert.False(ControlAssistant.IsMapButtonInputLocked);
    }

    private static IEnumerator<Wait> Endless()
    {
        while (true)
            yield return Wait.Frame;
    }
}
