using System.Linq;
using Engine;
using SharedCore;

namespace Game.Tests;

/// <summary>A chapter in the whole game, with a real pointer.</summary>
public class TaleTests : WholeGameTest
{
    private static bool IsOffered => TheGame.IsAtRest && TalesSceneUI.Instance != null && TalesSceneUI.Instance.IsActiveAndEnabled;

    private static TalesManager.TalesCofferData.ProgressData Progress => TalesManager.CurrentTaleProgress;

    [Fact]
    public void TheFirstChapterLeadsFromItsLessonToItsChest()
    {
        Preloader.WithTutorials = true;
        OpenMap(level: 8);
        TalesManager.Instance.LoadIntoTale(0);
        TheGame.Await(static () => TalesManager.Instance.CurrentlyInCutscene && TheGame.IsAtRest);

        // The lesson brings the first scroll, and takes no tap but the one that it asks for.
        TurnPages();
        Step(60);
        Assert.True(TalesTutorials.Instance.IsActive);
        Assert.Equal(1, ApiManager.Instance.ScrollBalance);
        Tap("Btn_BackToTalesHub");
        Assert.True(TalesManager.Instance.CurrentlyInCutscene);
        PayForTask();
        Assert.Equal((0, 1), (ApiManager.Instance.ScrollBalance, Progress.TaskId));

        TurnPages();
        Step(60);
        Tap("GotIt");
        Step(60);
        Tap("GotIt");
        Step(60);
        Assert.False(TalesTutorials.Instance.IsActive);

        ApiManager.Instance.ScrollBalance = 15;
        TalesManager.Events.OnUpdateSceneUI.Broadcast();
        var gold = ApiManager.Instance.CurrencyBalance;
        for (var task = 1; task < 7; task++)
        {
            TurnPages();
            PayForTask();
        }

        Assert.Equal((0, 1, 0), (ApiManager.Instance.ScrollBalance, Progress.ChapterId, Progress.TaskId));
        StepUntil(() =>
        {
            if (TheGame.IsAtRest && Find.Object("OpenChest") == null)
                TurnPage();
            return Find.Object("OpenChest") != null;
        });
        Step(120);
        Tap("OpenChest");
        Step(200);
        Tap("Take");
        StepUntil(() => ApiManager.Instance.CurrencyBalance == gold + 150);

        // Where it goes from here, the shelves or the next chapter, is not built yet.
        Assert.All(TakeErrors(), static error => Assert.Contains("ialog", error));
    }

    private void PayForTask()
    {
        Tap(Find.All<TaleTaskButton>().Single(static task => task.ButtonState == TaleButtonState.Ready).Name);
        StepUntil(static () => !IsOffered && TheGame.IsAtRest);
    }

    private void TurnPages() => StepUntil(() =>
    {
        if (!IsOffered)
            TurnPage();
        return IsOffered;
    });

    private void TurnPage()
    {
        World.Input.Move(new(540, 1200));
        Mouse.Click();
        Step(60);
    }
}
