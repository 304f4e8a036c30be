using Engine;
using SharedCore;

namespace Game.Tests.Meta;

/// <summary>What designers can put on the map of an event.</summary>
public class EventMapPartsTests : GameTest
{
    [Fact]
    public void APartJumpsOutOfItsScreenAndBackWhenALevelStarts()
    {
        var (home, part) = (new SceneObject("Home"), new SceneObject("Part"));
        part.Transform.SetParent(home.Transform);
        part.AddComponent<JumpOutUI>();
        Assert.Null(part.Transform.Parent);
        SessionAssistantEvents.OnLevelStarted.Broadcast();
        Assert.Same(home.Transform, part.Transform.Parent);
    }

    [Theory]
    [InlineData("", false, true, true)]
    [InlineData("Curtain", false, true, false)]
    [InlineData("Curtain", true, false, false)]
    public void APartGoesWhenItHearsItsEvent(string message, bool forGood, bool isThere, bool isActive)
    {
        var part = new SceneObject("Part") { Active = false };
        var listener = part.AddComponent<MessageListenDisable>();
        (listener.ListenMessage, listener.DestroyMeInstead) = (message, forGood);
        part.Active = true;
        Messenger.Broadcast("Curtain");
        Step(2);
        Assert.Equal((isThere, isActive), (part != null, part != null && part.Active));
    }

    [Fact]
    public void AScreenThatGetsNoChallengeSaysSo()
    {
        new SceneObject("Screen").AddComponent<OPEGameEventMapDialog>().ShowScreen([new object(), null]);
        Assert.Contains("for NULL event", Assert.Single(TakeErrors()), System.StringComparison.Ordinal);
    }
}
