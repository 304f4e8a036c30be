using Engine;

namespace Game.Tests.Match3;

public class PauseTests : PlayTest
{
    [Fact]
    public void ClosingThePauseDialogReturnsToTheSameLevelScreen()
    {
        Build("gow", "owg");
        UIAssistant.main.ShowDialog("Field");
        Step(60);
        Assert.True(TargetAreaInGame.main != null);
        var bar = TargetAreaInGame.main;

        PressEscape();
        UIAssistant.main.ShowDialog("SettingsDialog");
        Step(60);
        PressEscape();
        Assert.Equal("PausedDialog", UIAssistant.main.CurrentDialogName);
        PressEscape();
        Assert.Equal(("Field", 1), (UIAssistant.main.CurrentDialogName, UIAssistant.main.ActivePanels.Count));
        Assert.Same(bar, TargetAreaInGame.main);
    }

    [Theory]
    [InlineData(0, true)]
    [InlineData(30, false)]
    public void PauseDialogShowsWhetherGivingUpCostsALife(int minutesOfEndlessLives, bool costs)
    {
        Build("gow", "owg");
        ApiManager.Instance.UnlimitedLivesEndTime = WallClock.UtcNow.AddMinutes(minutesOfEndlessLives);
        UIAssistant.main.ShowDialog("PausedDialog");
        StepUntil(() => UIAssistant.main.IsDialogPanelOnTheScreen("PausedDialog"));
        Assert.Equal(costs, Find.Object("LifeLost")?.ActiveInHierarchy ?? false);
    }

    private void PressEscape()
    {
        World.Input.Press(Key.Escape);
        Step();
        World.Input.Release(Key.Escape);

        // Long enough for dialogs to open and close. After that, one key press must be enough.
        Step(40);
    }
}
