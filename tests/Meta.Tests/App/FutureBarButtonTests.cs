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
        ServiceLocator.AddRaw<ITalesNavigation>(features);
        OpenMap(3);
    }

    public override void Dispose()
    {
        ServiceLocator.Remove<IWardrobe>();
        ServiceLocator.Remove<IMessages>();
        ServiceLocator.Remove<ITalesNavigation>();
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

    [Theory]
    [InlineData(true, true, "tale")]
    [InlineData(true, false, "hub")]
    [InlineData(false, true, "")]
    public void TheTalesButtonLeadsIntoATaleOrElseToTheirHub(bool isActive, bool hasTale, string goal)
    {
        (features.IsTalesFeatureActive, features.CanShowTaleGameplay) = (isActive, hasTale);
        var asked = "";
        MessengerEvents.TalesManager.OnGoToTaleGameplayRequested.AddListener(() => asked += "tale");
        MessengerEvents.TalesManager.OnGoToTalesHubRequested.AddListener(() => asked += "hub");
        Make<MainMenuTaleButton>("scrollsCount @Label", "scrollHolderObject @First").OnClick();
        Assert.Equal(goal, asked);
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

    private sealed class Features : IWardrobe, IMessages, ITalesNavigation
    {
        public bool IsUnlocked => true;
        public int UnlockLevel => 1;
        public bool IsUpgradeClaimable { get; set; }
        public bool AnyNewStyles { get; set; }
        public bool IsAnyStyleAvailableForPurchase { get; set; }
        public int TotalCount { get; set; }
        public int RequestCount => 0;
        public bool FeatureEnabled => true;
        public bool IsTalesFeatureActive { get; set; }
        public bool CanShowTaleGameplay { get; set; }
        public bool CanShowPreUnlockCallouts => false;
        public bool IsTaleCalloutActive => false;
        public bool IsMapTutorialActive => false;
        public bool IsBusy => false;
        public bool IsPlayingTale => false;
        public bool IsInTalesHub => false;
        public bool IsNeedToAnimateHubReturn => false;
        public AssetByGuidBundleReference? CurrentCallout => null;
        public Transform SceneUI => throw new NotSupportedException();

        public bool AnyUnseenMessages() => TotalCount > 0;

        public void ResetSeenValues() { }

        public void UpdateCalloutState() { }

        public IEnumerator<Wait> FreezeTale() => throw new NotSupportedException();
    }
}
