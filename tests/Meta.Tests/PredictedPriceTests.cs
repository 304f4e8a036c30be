using System;
using Microsoft.Extensions.Time.Testing;
using Sdk.Tests;
using Vandrel.KZ;

namespace Game.Tests;

/// <summary>The prediction problem that the game ships, with its flow, against the backend.</summary>
public class PredictedPriceTests : WholeGameTest
{
    private static readonly int UsualPrice = Shipped.Number("general.item_prices.life_refill");

    private readonly FakeTimeProvider clock = HoldClock();

    private static int Price => KZConfig.GetInt("general.item_prices.life_refill");

    [Fact]
    public void From_the_second_start_refills_are_cheaper_until_the_server_has_learned_what_came_of_it()
    {
        var server = GoOnline();
        var hasProblems = false;
        KZNevrin.OnProblemsDownloaded += () => hasProblems = true;
        OpenMap(2);
        Await(() => hasProblems);
        Assert.Equal(UsualPrice, ShownPrice());

        Restart();
        OpenMap(2);
        Await(() => server.Calls("NevrinProblemService/check").Count == 2);
        clock.Advance(TimeSpan.FromSeconds(11));
        Await(() => Price != UsualPrice);
        var predicted = ShownPrice();
        Assert.Contains(predicted, (int[])[600, 700, 800]);
        Await(() => Lessons(server) == "0");

        Restart(isKilled: true);
        OpenMap(2);
        Assert.Equal(predicted, ShownPrice());
        Assert.Single(server.Calls("predict"));

        KZTraitsGenerated.Economy.LivesCurrencyUse += predicted;
        KZTraitsGenerated.GameActivity.TotalGamesPlayed += 40;
        Await(() => Lessons(server) == $"{predicted}");
        Assert.Equal(UsualPrice, ShownPrice());

        Restart();
        OpenMap(2);
        Assert.Equal(UsualPrice, ShownPrice());
        Assert.Single(server.Calls("availableProblems"));
    }

    private static string Lessons(TestBackend server) => string.Join(' ', server.Query(db => db.All<int>("SELECT score FROM lessons")));

    /// <summary>What the player reads after the next change of screens.</summary>
    private int ShownPrice()
    {
        ApiManager.CheckConfigUpdates();
        ApiManager.Instance.Lives = 0;
        UIAssistant.main.ShowDialog("GetLivesDialog");
        StepUntilShown("GetLivesDialog");
        var price = int.Parse(TextOf("Refill/Price/Amount"));
        UIAssistant.main.ShowPreviousDialog();
        AwaitMap();
        return price;
    }
}
