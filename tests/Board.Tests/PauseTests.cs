using Engine;

namespace Game.Tests.Match3;

public class PauseTests : PlayTest
{
    [Fact]
    public void ThePausedLevelStaysOnTheScreenAndGoesOn()
    {
        Build("gow", "owg");
        UIAssistant.main.ShowDialog("Field");
        Step(60);
        Assert.True(TargetAreaInGame.main != null);
        var bar = TargetAreaInGame.main;

        Back();
        UIAssistant.main.ShowDialog("SettingsDialog");
        Step(60);
        Back();
        Assert.Equal("PausedDialog", UIAssistant.main.CurrentDialogName);
        Back();
        Assert.Equal(("Field", 1), (UIAssistant.main.CurrentDialogName, UIAssistant.main.ActivePanels.Count));
        Assert.Same(bar, TargetAreaInGame.main);
    }

    [Theory]
    [InlineData(0, true)]
    [InlineData(30, false)]
    public void GivingUpSaysWhetherItCostsALife(int minutesOfEndlessLives, bool costs)
    {
        Build("gow", "owg");
        ApiManager.Instance.UnlimitedLivesEndTime = WallClock.UtcNow.AddMinutes(minutesOfEndlessLives);
        UIAssistant.main.ShowDialog("PausedDialog");
        StepUntil(() => UIAssistant.main.IsDialogPanelOnTheScreen("PausedDialog"));
        Assert.Equal(costs, Find.Object("LifeLost")?.ActiveInHierarchy ?? false);
    }

    private void Back()
    {
        World.Input.Press(Key.Escape);
        Step();
        World.Input.Release(Key.Escape);

        // Long enough for the pages to come and go. After that, nobody should have to press twice.
        Step(40);
    }
}
