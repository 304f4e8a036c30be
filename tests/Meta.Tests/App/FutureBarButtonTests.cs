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
        ServiceLocator.AddRaw<IWardrobe>(features);
        ServiceLocator.AddRaw<IMessages>(features);
        OpenMap(3);
    }

    public override void Dispose()
    {
        ServiceLocator.Remove<IWardrobe>();
        ServiceLocator.Remove<IMessages>();
        base.Dispose();
    }

    [Theory]
    [InlineData(true, true, true, "First")]
    [InlineData(false, true, true, "Second")]
    [InlineData(false, false, true, "Third")]
    [InlineData(false, false, false, "")]
    public void TheMascotsButtonTellsOnlyItsMostPressingNews(bool upgrade, bool style, bool offer, string shown)
    {
        (features.IsUpgradeClaimable, features.AnyNewStyles, features.IsAnyStyleAvailableForPurchase) = (upgrade, style, offer);
        var button = Make<MainMenuCollectionsButton>("calloutNewLevelUpgrade @First", "calloutNewStyle @Second", "calloutPurchaseAvailable @Third");
        Assert.Equal((shown, upgrade), (Bubbles(button), button.IsGoldState()));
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

    private sealed class Features : IWardrobe, IMessages
    {
        public bool IsUnlocked => true;
        public int UnlockLevel => 1;
        public bool IsUpgradeClaimable { get; set; }
        public bool AnyNewStyles { get; set; }
        public bool IsAnyStyleAvailableForPurchase { get; set; }
        public int TotalCount { get; set; }
        public int RequestCount => 0;
        public bool AnyUnseenMessages() => TotalCount > 0;

        public void ResetSeenValues() { }
    }
}
