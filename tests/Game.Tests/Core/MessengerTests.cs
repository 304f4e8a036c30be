using System;
using System.Collections.Generic;
using Engine;
using SharedCore;

namespace Game.Tests.Core;

public class MessengerTests : GameTest
{
    private const string Event = "MessengerTests.Event";

    private readonly List<string> calls = [];

    [Fact]
    public void ListenersAreCalledInOrderAndAsTheyWereWhenTheBroadcastBegan()
    {
        Messenger.AddListener(Event, First);
        Messenger.AddListener(Event, Second);
        Messenger.AddListener(Event, Second);
        Messenger.Broadcast(Event);
        Assert.Equal(["first", "second", "second"], calls);

        Messenger.Broadcast(Event);
        Assert.Equal(["first", "second", "second", "second", "late"], calls);

        void First()
        {
            calls.Add("first");
            Messenger.RemoveListener(Event, First);
            Messenger.RemoveListener(Event, Second);
            Messenger.AddListener(Event, () => calls.Add("late"));
        }

        void Second() => calls.Add("second");
    }

    [Fact]
    public void OnlyTheSameArgumentTypesMeet()
    {
        Action<object> anything = _ => calls.Add("object");
        Messenger.AddListener(Event, anything);
        Assert.Throws<Messenger.BroadcastException>(() => Messenger.Broadcast(Event, "text"));
        var refused = Assert.Throws<Messenger.ListenerException>(() => Messenger.AddListener<int>(Event, _ => { }));
        Assert.StartsWith($"Attempting to add listener with inconsistent signature for event type {Event}.", refused.Message);
        Assert.Throws<Messenger.ListenerException>(() => Messenger.RemoveListener(Event, () => { }));
        Messenger.Broadcast<object>(Event, "text");
        Assert.Equal(["object"], calls);

        // Once nobody listens any more, the event may carry something else.
        Messenger.RemoveListener(Event, anything);
        Messenger.AddListener<int>(Event, number => calls.Add(number.ToString()));
        Messenger.Broadcast(Event, 3);
        Assert.Equal(["object", "3"], calls);
    }

    [Fact]
    public void OtherThreadsAreHeardOnTheMainOne()
    {
        Messenger.AddListener<int>(Event, number => calls.Add($"{number} {MainThread.IsCurrent}"));
        System.Threading.Tasks.Task.Run(() => Messenger.BroadcastMainThread(Event, 1)).Wait();
        Assert.Empty(calls);
        Step();
        Assert.Equal(["1 True"], calls);
    }

    [Fact]
    public void ARoutineWaitsForTheNextBroadcast()
    {
        Messenger.Broadcast(Event);
        var waiting = CoroutineExecutor.Instance.StartRoutine(Waiting());
        Step(3);
        Assert.True(waiting.IsRunning);
        Messenger.Broadcast(Event);
        Step();
        Assert.False(waiting.IsRunning);

        static IEnumerator<Wait> Waiting()
        {
            yield return new WaitUntilMessageReceived(Event);
        }
    }
}
