using System;
using Engine;
using SharedCore;

namespace Game.Tests.Core;

public class HearingTests : GameTest
{
    private static readonly EventKey Plain = new("HearingTests.Plain");
    private static readonly EventKey<string, int> Counted = new("HearingTests.Counted");

    [Fact]
    public void ListenerAddedInOnEnabledEndsOnDisableOthersOnDestroy()
    {
        var listener = new SceneObject("listener").AddComponent<Listener>();
        Step();
        Assert.Equal("whileOn always", Heard(listener));
        listener.Enabled = false;
        Assert.Equal("whileOn always ", listener.Calls);
        Assert.Equal("always", Heard(listener));
        listener.Enabled = true;
        Assert.Equal("always whileOn", Heard(listener));

        listener.SceneObject.Active = false;
        Assert.Equal("always", Heard(listener));
        EngineObject.DestroyNow(listener.SceneObject);
        Assert.Equal("", Heard(listener));
        listener.ListenAlways();
        Assert.Equal("", Heard(listener));
    }

    [Fact]
    public void DestroyingANeverActivatedObjectRemovesItsListeners()
    {
        var listener = new SceneObject("listener") { Active = false }.AddComponent<Listener>();
        listener.ListenAlways();
        Assert.Equal("always", Heard(listener));
        EngineObject.DestroyNow(listener.SceneObject);
        Assert.Equal("", Heard(listener));
    }

    [Fact]
    public void AListenerThatDeactivatesItselfInOnEnabledReceivesNoEvents()
    {
        var listener = new SceneObject("listener") { Active = false }.AddComponent<Listener>();
        listener.DeactivatesItself = true;
        listener.SceneObject.Active = true;
        Assert.Equal("", Heard(listener));

        listener.DeactivatesItself = false;
        listener.SceneObject.Active = true;
        Assert.Equal("whileOn", Heard(listener));
    }

    private static string Heard(Listener listener)
    {
        listener.Calls = "";
        Plain.Broadcast();
        Counted.Broadcast("unheard", 0);
        return listener.Calls.Trim();
    }

    private sealed class Listener : Component
    {
        public string Calls = "";
        public bool DeactivatesItself;

        public void ListenAlways() => this.Hear(Plain, () => Calls += "always ");

        protected override void OnEnabled()
        {
            if (DeactivatesItself)
                SceneObject.Active = false;
            this.Hear(Plain, () => Calls += "whileOn ");
            this.Hear(Counted, (_, count) => Calls += count > 0 ? $"{count} " : "");
        }

        protected override void OnStarted() => ListenAlways();

        protected override void OnDisabled() => Counted.Broadcast("too late", 1);
    }
}
