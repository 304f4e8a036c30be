using System;
using System.Collections.Generic;
using System.Linq;
using Engine;
using SharedCore;

namespace Game.Tests.App;

/// <summary>The buttons of screens that the bar does not lead to yet, put onto the real map.</summary>
public class FutureBarButtonTests : WholeGameTest
{
    private readonly Features features = new();

    public FutureBarButtonTests()
    {
        ServiceLocator.AddRaw<IMessages>(features);
        OpenMap(3);
    }

    public override void Dispose()
    {
        ServiceLocator.Remove<IMessages>();
        base.Dispose();
    }

    [Fact]
    public void MessagesOfFriendsComeBeforeTheInvitationWhichIsMadeOnce()
    {
        features.TotalCount = 1;
        var button = Make<MainMenuSocialButton>("socialCallout @First", "connectToFacebook @Second");
        Assert.Equal("First", Bubbles(button));
        features.TotalCount = 0;
        MainMenuSocialButton.BonusLivesUpdated.Broadcast();
        Assert.Equal("Second", Bubbles(button));
        button.OnFacebookLoginSuccess();
        Assert.Equal(("", true), (Bubbles(button), ApiManager.Instance.HaveSeenFBCallout));
    }

    [Fact]
    public void BubblesCallOnlyWhileThePlayerRestsOnTheMap()
    {
        features.TotalCount = 1;
        var button = Make<MainMenuSocialButton>("socialCallout @First", "connectToFacebook @Second");
        Tap("ShopButton");
        Assert.Equal("", Bubbles(button));
        Tap("MapButton");
        Assert.Equal("First", Bubbles(button));
    }

    private string Bubbles(Component button)
    {
        Step(60);
        return string.Concat(new[] { "First", "Second", "Third" }.Where(name => button.Transform.Find(name)!.SceneObject.Active));
    }

    private T Make<T>(params string[] members) where T : Component
    {
        Write(("templates/FutureButton.template", $"""
            use ui/BarButton as Button
              {typeof(T).Name}
                screenName flow/shop-screen
                states [flow/shop]
                mainMapStateGuid flow/map-id
                {string.Join("\n    ", members)}
              object First
                active no
              object Second
                active no
              object Third
                active no
            """));
        return EngineObject.Instantiate(Assets.Load<T>("FutureButton")!);
    }

    private sealed class Features : IMessages
    {
        public int TotalCount { get; set; }
        public int RequestCount => 0;
        public bool AnyUnseenMessages() => TotalCount > 0;

        public void ResetSeenValues() { }
    }
}
