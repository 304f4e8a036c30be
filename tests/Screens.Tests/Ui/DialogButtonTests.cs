using Engine;

namespace Game.Tests.Ui;

/// <summary>The buttons that lead out of a level.</summary>
public class DialogButtonTests : WholeGameTest
{
    private readonly DialogButton button;

    public DialogButtonTests()
    {
        Open(level: 1);
        StepIntoLevel();
        button = Find.Object("Field")!.GetComponentInChildren<DialogButtonSelfClick>()!;
    }

    [Fact]
    public void ALevelThatIsWonCannotBePaused()
    {
        Win();
        StepUntil(() => !SessionAssistant.ShowingWinSequence);
        button.ShowDialog("PausedDialog");
        Assert.Equal("EndLevelPassedDialog", UIAssistant.main.CurrentDialogName);
    }

    [Fact]
    public void QuittingFromThePauseLosesTheLevel()
    {
        button.ShowDialog("PausedDialog");
        StepUntilShown("PausedDialog");
        button.SessionQuit();
        StepUntilShown("EndLevelFailedDialog");
        Assert.Equal((SessionAssistant.GameOverState.Failed, false), (Session.gameOverState, UIAssistant.main.StackContainsDialog("PausedDialog")));
    }

    [Fact]
    public void ExitAppAndroidAlsoQuitsOnADesktop()
    {
        button.ExitAppAndroid();
        Assert.True(World.HasQuit);
    }

    [Fact]
    public void NewButtonKnowsItsDialogAtItsFirstClick()
    {
        var (made, dialog) = (new SceneObject("made", button.Transform).AddComponent<FrameGatedButton>(), "");
        made.OnClick.AddListener(() => dialog = made.DialogName);
        Focus.Current = made;
        World.Input.Press(Key.Enter);
        Step();
        Assert.Equal("Field", dialog);
    }
}
