using System.Linq;
using Engine;

namespace Game.Tests.Meta;

public class PrizeBoxTests : CherryTest
{
    [Theory]
    [InlineData(new[] { 1, 3, 0 }, 0.2f, 0)]
    [InlineData(new[] { 1, 3, 0 }, 0.25f, 1)]
    [InlineData(new[] { 1, 3, 0 }, 0.999f, 1)]
    [InlineData(new[] { 1, 3, 0 }, 1, 2)]
    [InlineData(new[] { 0, 2 }, 0, 1)]
    [InlineData(new[] { 0, 0, 0 }, 0.1f, 2)]
    public void ASetIsDrawnByItsWeight(int[] weights, float luck, int drawn) => Assert.Equal(drawn, PrizeBoxes.Draw(weights, luck));

    [Theory]
    [InlineData(0, 0)]
    [InlineData(1, 0)]
    [InlineData(1, 1)]
    [InlineData(1, 60)]
    [InlineData(2, 40)]
    [InlineData(2, 130)]
    [InlineData(3, 0)]
    [InlineData(3, 1)]
    [InlineData(3, 20)]
    [InlineData(3, 60)]
    public void KilledAtAnyStepThePlayerHasPaidAndReceivedOrNeither(int presses, int frames)
    {
        var gold = Offer("BittyBox", cherries: 120);
        GH.Config.Instance.bittyBox.RewardSets.RemoveAll(set => set.Rewards[0].Type != RewardType.gold);
        foreach (var button in new[] { "BuyBox", "BuyBox", "OpenChest", "Take" }.Take(presses == 0 ? 0 : presses + 1))
        {
            // The second press on the price comes in the same frame as the first.
            if (button != "BuyBox")
                TheGame.Await(() => Find.Object(button) != null && TheGame.IsAtRest);
            Find.Object(button)!.GetComponent<FrameGatedButton>()!.InvokeButton();
        }

        Step(frames);
        KillAndComeBack();
        (int, int)[] outcomes = presses == 0 ? [(120, gold)] : (presses, frames) == (1, 0) ? [(120, gold), (70, gold + 75)] : [(70, gold + 75)];
        Assert.Contains((Player.CherryBalance, Player.CurrencyBalance), outcomes);
    }

    [Fact]
    public void ABoxWaitsForATouchAndGivesWhatItShows()
    {
        var gold = Offer("FancyBox", cherries: 150);
        var reports = Reports.Of<PrizeBoxEventArgs>();
        Assert.Equal(("150", 7), (TextOf("BuyBox/Price/Amount"), Find.First<PrizeBoxes>()!.GetComponentsInChildren<PrizeBoxRewardCircle>().Count));
        GH.Config.Instance.fancyBox.RewardSets.RemoveRange(1, 3);
        var bombs = Boost.GetQuantity(Boost.Type.IGBCharmBomb);
        Tap("BuyBox");
        Step(300);
        Assert.False(IsShown("GenericRewardDialog"));
        Tap("Stage/Box");
        Step(120);
        Assert.Equal(["x150", "x1"], Find.All<GenericRewardItem>().Select(tile => tile.GetComponentInChildren<Text>()!.Value).OrderByDescending(text => text.Length));
        Tap("Take");
        Assert.Equal((0, gold + 150, bombs + 1), (Player.CherryBalance, Player.CurrencyBalance, Boost.GetQuantity(Boost.Type.IGBCharmBomb)));
        Assert.Equal((PrizeBox.PrizeBoxSource.CherryShop, "", true), (Assert.Single(reports).PrizeBoxSource, UIAssistant.main.CurrentDialogName, TheGame.IsAtRest));

        Tap("BittyBox");
        Tap("BuyBox");
        Assert.Equal((true, 0, 1), (IsShown("StandardDialog"), Player.CherryBalance, reports.Count));
    }

    /// <returns>The player's gold.</returns>
    private int Offer(string box, int cherries)
    {
        OpenShop();
        Player.CherryBalance = cherries;
        Player.Save();
        Tap(box);
        return Player.CurrencyBalance;
    }
}
