using System;
using System.Linq;
using Engine;

namespace Game.Tests.Meta;

/// <summary>The first tale as it is shipped, played with a pointer.</summary>
public class TaleJourneyTests : LiveEventTest
{
    private static ApiManager Player => ApiManager.Instance;

    private static bool IsInTale => TheGame.Flow.CurrentState is TaleGameplayState && !TheGame.Flow.TransitionInProgress;

    [Fact]
    public void AChapterIsPaidTaskByTaskAndEndsInItsChest()
    {
        OpenMap(level: 9);
        Player.ScrollBalance = 30;
        var (gold, price) = (Player.CurrencyBalance, TalesManager.Instance.GetFirstTaleChapterData(0)!.Sequences.Sum(static task => task.ScrollCost));
        TalesManager.Instance.LoadIntoTale(0);
        TheGame.Await(static () => IsInTale);
        TurnPagesUntil(static () => OnTop == "GenericRewardDialog");
        AnswerDialogs(static () => !IsInTale);
        Assert.Equal((gold + 150, 30 - price, 1), (Player.CurrencyBalance, Player.ScrollBalance, TalesManager.CurrentTaleProgress.ChapterId));
    }

    /// <summary>The task that the player can pay now.</summary>
    internal static TaleTaskButton? Offered => Find.All<TaleTaskButton>().Find(static button => button.ButtonState == TaleButtonState.Ready);

    /// <summary>Pays for whatever is on offer, and taps on.</summary>
    internal static void TurnPagesUntil(Func<bool> isDone) => TheGame.Await(() =>
    {
        if (isDone() || !TheGame.IsAtRest)
            return isDone();
        if (Offered is TaleTaskButton task)
            task.OnButtonClick();
        else
            Mouse.Click();
        World.Current.Step();
        return false;
    });
}
