using Engine;

namespace Game.Tests.Meta;

/// <summary>The tales as the player meets them on the map.</summary>
public class TaleMapTests : LiveEventTest
{
    private static ApiManager Player => ApiManager.Instance;

    private static SceneObject Bar => Find.Object("TalesButton")!;

    private static string Promise => Bar.Transform.Find("Promise") is Transform { SceneObject.ActiveInHierarchy: true } bubble
        ? bubble.GetComponentInChildren<Text>()!.Value
        : "";

    [Theory]
    [InlineData(3, "", "The stories begin after level 7.")]
    [InlineData(7, "New stories!", "The stories begin after level 7.")]
    [InlineData(8, "New stories!", "Win a level. It brings a scroll.")]
    public void UntilTheFirstScrollTheBarOnlyPromises(int level, string call, string promise)
    {
        OpenMapWithTales(level);
        Assert.Equal(call, Find.Object("TalesCallout(Clone)") is SceneObject { ActiveInHierarchy: true } bubble ? bubble.GetComponentInChildren<Text>()!.Value : "");
        Tap("TalesButton");
        Assert.Equal((promise, true), (Promise, TheGame.IsOnMap));
    }

    [Fact]
    public void TheWinThatOpensTheTalesBringsAScrollThatFliesToTheBar()
    {
        OpenMapWithTales(level: 7);
        WinNextLevel();
        TheGame.Await(static () => TalesManager.Instance.IsScrollFlying);
        Assert.Equal(0, Player.ScrollBalance);
        TheGame.Await(static () => Player.ScrollBalance == 1);
        Assert.Equal("1", Bar.Transform.Find("Scrolls")!.GetComponentInChildren<Text>()!.Value);
    }

    private void OpenMapWithTales(int level)
    {
        OpenMap(level);
        TalesManager.Instance.FeatureEnabled = true;
        MessengerEvents.ButtonToogleMapBase.UpdateCallouts.Broadcast();
        Step(60);
    }
}
