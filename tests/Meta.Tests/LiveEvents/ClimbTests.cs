using Engine;

namespace Game.Tests.Meta;

/// <summary>The stairs of dawn as they are shipped: each level leads up, and a lost one all the way down.</summary>
public class ClimbTests : LiveEventTest
{
    private const int Series = 21;
    private const string Icon = "StairsIcon";

    private static int Gold => ApiManager.Instance.CurrencyBalance;

    [Fact]
    public void ItIsClimbedToItsChestWhichIsPaidOnceInEachOccurrence()
    {
        var climb = Climb(to: 7, year: 2031);
        var gold = Gold;

        // Those below have been climbed, and the one above is still far.
        Tap(Cloud(6));
        Tap(Cloud(8));
        Assert.Equal("", OnTop);
        PlayEventLevel(Cloud(7));
        Win();
        AwaitNextOffer();
        Assert.Equal((8, 8, gold), (climb.CurrentLevel, LevelProfile.Main!.level, Gold));
        PlayEventLevel();
        Win();
        ReturnToEventMap();
        RestOnEventMap();
        Assert.Equal((gold + 600, true), (Gold, climb.IsEventCompleted()));
        Assert.Empty(ApiManager.Instance.ScheduledRewards);

        PressBack();
        TheGame.AwaitMap();
        var next = GoToNextOccurrence<SkinnableCloudyClimbEvent>();
        EnterEventMap(Icon);
        Assert.Equal((1, false, gold + 600), (next.CurrentLevel, next.IsEventCompleted(), Gold));
    }

    [Fact]
    public void WhoeverGivesUpIsWarnedAndBeginsAnew()
    {
        var climb = Climb(to: 4);
        PlayEventLevel(Cloud(4));
        GiveUp();
        Assert.Equal(SkinnableCloudyClimbEvent.CloudyClimbDialogName, OnTop);
        Step(60);
        Press("PlayOn");
        GiveUp();
        Step(60);
        Press("Leave");
        StepUntilShown("EndLevelFailedDialog");
        Step(60);
        Assert.Equal((false, true), (Find.Object("Retry") != null, Find.Object("EndLevelFailedDialog/Panel/Body/Okay") != null));
        Press("EndLevelFailedDialog/Panel/Body/Okay");
        AnswerDialogs(until: static () => OnTop == SCCProgressResetDialog.DialogName);
        RestOnEventMap();
        Assert.Equal((1, 0), (climb.CurrentLevel, SessionAssistant.CurrentCloudyClimbLevel));

        // At the foot there is nothing to lose, and the next try may come at once.
        PlayEventLevel(Cloud(1));
        GiveUp();
        StepUntilShown("EndLevelFailedDialog");
        Step(60);
        Press("Retry");
        PlayEventLevel();
        Win();
        AwaitNextOffer();
        Assert.Equal(2, climb.CurrentLevel);
    }

    [Fact]
    public void AGameThatIsClosedInALevelHasFallenToo()
    {
        Climb(to: 4);
        PlayEventLevel(Cloud(4));
        Step(5);
        var climb = ComeBack<SkinnableCloudyClimbEvent>(isKilled: true);
        Assert.Equal(1, climb.CurrentLevel);
    }

    private static string Cloud(int level) => $"Cloud{level}/LevelButton(Clone)";

    private static void GiveUp() => ChallengeAreYouSureDialog.ShowAllAreYouSureIfPossible(static () => Session.Quit(showPreviousDialog: false));

    private SkinnableCloudyClimbEvent Climb(int to, int year = 2027)
    {
        var climb = Meet<SkinnableCloudyClimbEvent>(Series, year: year);
        ApiManager.Instance.SetLTLECurrentLevel(climb.Id, to);
        EnterEventMap(Icon);
        return climb;
    }
}
