using System;
using System.Linq;

namespace Game.Tests.Meta;

/// <summary>When a style is for sale, and what the player reads of it. It is noon on the last of March.</summary>
public class StyleTests : PlayerTest
{
    private const string Hat = "style_night_wizard";

    public StyleTests() => Start();

    private static StylesAssistant Styles => StylesAssistant.Instance;

    [Theory]
    [InlineData(19, "", "Once the moon is right", "30", false)]
    [InlineData(25, "", "Soon: 30", "30", false)]
    [InlineData(30, "", "For sale", "", true)]
    [InlineData(30, "47:05:09", "Soon: 47:05:09", "47:05:09", false)]
    [InlineData(30, "3:00:59", "Soon: 3:00:59", "3:00:59", false)]
    [InlineData(30, "49:00:00", "Soon: 3 days", "3 days", false)]
    public void AStyleIsForSaleFromItsLevelAndDateOn(int level, string left, string says, string countdown, bool isForSale)
    {
        var hat = Styles.FindStyle(Hat)!;
        (hat.CountdownShowLevel, Api.CurrentLevel) = (25, level);
        if (left.Split(':') is [var hours, var minutes, var seconds])
        {
            hat.CountdownShowDate = DateTime.MinValue;
            hat.PurchasableDate = new DateTime(2024, 3, 31, 12, 0, 0) + new TimeSpan(int.Parse(hours), int.Parse(minutes), int.Parse(seconds));
        }

        hat.LocalizationKeys = new Style.StyleLocalization { ReplacementKeys = ["the moon"] };
        foreach (var (entry, text) in hat.LocalizationKeys.StyleLocalizationMap.Zip(["For sale", "Soon: {0}", "His", "Once {0} is right"]))
            entry.Value = text;
        Assert.Equal((says, countdown, isForSale), (Styles.GetStyleDescriptionText(hat), Styles.GetCountdownString(hat), Styles.IsStylePurchasableNow(hat)));

        Styles.RewardStyle(Hat);
        Assert.Equal(("His", "", false), (Styles.GetStyleDescriptionText(hat), Styles.GetCountdownString(hat), Styles.IsStylePurchasableNow(hat)));
    }

    [Fact]
    public void AHiddenStyleIsReplacedByTheDefaultStyle()
    {
        Assert.Equal(("style_levels_default", 1, "style_levels_default"), (Styles.GetCurrentStyleId(), Styles.GetNumOwnedStyles(), Styles.GetStyleById("hat")!.Id));
        var hat = Styles.FindStyle(Hat)!;
        Styles.RewardStyle(Hat);
        Styles.SetCurrentStyle(Hat);
        hat.DisplayDate = new DateTime(2024, 4, 1);
        Assert.Equal("style_levels_default", Styles.GetCurrentStyle()!.Id);
        Pass(seconds: 1);
        Clock.Advance(TimeSpan.FromHours(12));
        Assert.Equal(hat, Styles.GetCurrentStyle());

        Styles.SetCurrentStyle("style_prize_crown");
        Assert.Equal((Hat, "Attempting to set an unowned style as the current style, id: style_prize_crown"), (Styles.GetCurrentStyleId(), Assert.Single(TakeErrors())));
    }

    [Fact]
    public void TheChosenStyleSurvivesAKill()
    {
        Styles.RewardStyle(Hat);
        Step(3);
        Styles.SetCurrentStyle(Hat);
        Step(3);
        StartAgain(isKilled: true);
        Assert.Equal(Hat, Styles.GetCurrentStyleId());
    }

    [Fact]
    public void LastDecoratorOfAStyleCountsAndRemovingTheFirstRemovesIt()
    {
        var isOver = false;
        var first = new StyleDecorator(Hat, "event.prize", StyleDecorators.EventDecorator);
        MessageEvents.StylesAssistantEvents.AddStyleDecorator.Broadcast(first);
        Assert.Equal(CollectionsZazaraStyleShelfItem.ShelfItemState.Event, CollectionZazaraStylesShelf.GetStyleState(Styles.FindStyle(Hat)!));
        MessageEvents.StylesAssistantEvents.AddStyleDecorator.Broadcast(new StyleDecorator(Hat, "", StyleDecorators.EventDecorator, () => !isOver));
        isOver = true;
        Assert.Equal((true, true), (Styles.GetStyleDecorator(Hat) != null, Styles.GetStyleDecorator(Hat, mustBeVisible: true) == null));
        MessageEvents.StylesAssistantEvents.RemoveStyleDecorator.Broadcast(first);
        Assert.Null(Styles.GetStyleDecorator(Hat));
    }
}
