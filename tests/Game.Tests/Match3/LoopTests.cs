using System;

namespace Game.Tests.Match3;

/// <summary>The loop of a level's turns, on boards that are made for it.</summary>
public class LoopTests : PlayTest
{
    [Fact]
    public void ALevelWithoutAnyMoveIsLostOnceAndSellsNoMoreMoves()
    {
        var level = Level("gow");
        level.limit = 0;
        level.SetCollectionTargetCount(CollectionType.Bean, 5, order: 0);
        Build(level);
        var losses = 0;
        Action<bool> count = _ => losses++;
        SessionAssistantEvents.LevelEndedEvent.AddListener(count);
        Session.StartGameRoutine();
        StepUntil(() => losses > 0);
        Step(300);
        SessionAssistantEvents.LevelEndedEvent.RemoveListener(count);
        Assert.Equal((1, "EndLevelFailedDialog"), (losses, UIAssistant.main.CurrentDialogName));
    }
}
