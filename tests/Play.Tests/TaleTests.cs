using System;
using System.Linq;
using Engine;
using SharedCore;

namespace Game.Tests;

/// <summary>The way into a story, in the whole game.</summary>
public class TaleTests : WholeGameTest
{
    private string heard = "";

    private static TalesManager Tales => TalesManager.Instance;

    private static bool IsOffered => TheGame.IsAtRest && TalesSceneUI.Instance != null && TalesSceneUI.Instance.IsActiveAndEnabled;

    [Fact]
    public void TheFirstTaskIsALessonThatTakesNoOtherTap()
    {
        Preloader.WithTutorials = true;
        Enter(scrolls: 0);
        TurnPages();
        Step(60);
        Assert.Equal((true, 1), (TalesTutorials.Instance.IsActive, ApiManager.Instance.ScrollBalance));
        Tap("Btn_BackToTalesHub");
        Assert.True(Tales.CurrentlyInCutscene);
        Pay();
        Assert.Equal((0, 1), (ApiManager.Instance.ScrollBalance, TalesManager.CurrentTaleProgress.TaskId));

        TurnPages();
        Step(60);
        Tap("GotIt");
        Step(60);
        Assert.True(TalesTutorials.Instance.IsActive);
        Tap("GotIt");
        Step(60);
        Assert.False(TalesTutorials.Instance.IsActive);
    }

    [Fact]
    public void WhoeverComesBackHearsOnlyWhatHeHasPaidForAndNotHeard()
    {
        Enter(scrolls: 5);
        TurnPages();
        Leave();
        ComeBack();
        Assert.Equal(("", true), (heard, IsOffered));

        Pay();
        Leave();
        ComeBack();
        Assert.Equal((Tales.GetCurrentTaleData()!.Sequences[0].Beats[0].Words, false), (heard, IsOffered));
    }

    [Fact]
    public void WhoeverIsTooPoorIsLedToTheLevelsAndHasPaidNothing()
    {
        Enter(scrolls: 0);
        TurnPages();
        Step(60);
        Tap(Find.All<TaleTaskButton>().Single(static task => task.ButtonState == TaleButtonState.Unlocked).Name);
        Tap("EarnScrollsDialog/Panel/Body/Go");
        AwaitMap();
        Assert.Equal((0, 0), (ApiManager.Instance.ScrollBalance, TalesManager.CurrentTaleProgress.TaskId));
    }

    /// <summary>The scene on the screen may no longer be the one that he is in.</summary>
    [Fact]
    public void WhoeverIsMergedWithAnotherDeviceInAStoryIsLedOutOfIt()
    {
        Enter(scrolls: 1);
        TurnPages();
        UserData.MergeCompletedMessage.Broadcast();
        StepUntilShown("StandardDialog");
        Step(60);
        PressBack();
        AwaitMap();
        Assert.False(Tales.CurrentlyInCutscene);
    }

    [Fact]
    public void ASceneThatDoesNotComeLeadsToTheShelvesAtOnce()
    {
        OpenMap(level: 8);
        Tales.LoadIntoTale(0);
        TheGame.Await(static () => Tales.GetCurrentTaleData() != null);
        Tales.GetCurrentTaleData()!.BundledTaleTemplate!.AssetName = "tale0/Nowhere";
        TheGame.Await(static () => TheGame.Flow.CurrentState is TalesHubState);
        var errors = TakeErrors();
        Assert.Contains("Taking back to map scene from loading", errors);
        Assert.DoesNotContain(errors, static error => error.Contains("Unable to load Tale"));
        StepUntil(static () => !TheGame.Flow.TransitionInProgress);
        TakeErrors();
    }

    private void Enter(int scrolls)
    {
        OpenMap(level: 8);
        ApiManager.Instance.ScrollBalance = scrolls;
        SetTalesText.SetTalesTextMessage.AddListener((_, words) => heard = words);
        ComeBack();
    }

    private void ComeBack()
    {
        heard = "";
        Tales.LoadIntoTale(0);
        TheGame.Await(static () => Tales.CurrentlyInCutscene && TheGame.IsAtRest);
        Step(60);
    }

    private static void Leave()
    {
        MessengerEvents.MainMapState.OnMapStateRequest.Broadcast();
        AwaitMap();
    }

    private void Pay()
    {
        Tap(Find.All<TaleTaskButton>().Single(static task => task.ButtonState == TaleButtonState.Ready).Name);
        StepUntil(static () => !IsOffered && TheGame.IsAtRest);
    }

    private void TurnPages() => StepUntil(() =>
    {
        if (IsOffered)
            return true;
        World.Input.Move(new(540, 1200));
        Mouse.Click();
        Step(60);
        return false;
    });
}
