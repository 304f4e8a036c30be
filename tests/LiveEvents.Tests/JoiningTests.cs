namespace Game.Tests.LiveEvents;

/// <summary>Events that come to the player while the map is out of sight.</summary>
public class JoiningTests : LiveEventTest
{
    [Theory]
    [InlineData(20, 32, "CanalIcon")]
    [InlineData(21, 34, "StairsIcon")]
    [InlineData(12, 38, "TournamentIcon")]
    [InlineData(23, 40, "RegentsMazeIcon")]
    [InlineData(24, 42, "CloudyClimbIcon")]
    public void TheWinThatOpensAnEventBringsAnIconThatAnswers(int series, int level, string icon)
    {
        Assert.False(IsInvited(series, level - 1));
        WinNextLevel();
        AnswerDialogs();
        Step(45);
        Tap(icon);
        Assert.Equal(GameEventButtonMapUI.EventLevelNotReachedDialogName, OnTop);
    }
}
