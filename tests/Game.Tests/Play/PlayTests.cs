using System;
using Engine;

namespace Game.Tests.Play;

/// <summary>The whole game, as the program runs it, without a window.</summary>
public class PlayTests : GameTest
{
    public PlayTests()
        : base(withGameContent: true)
    {
        LevelSequence.First = 1;
        World.Scenes.Load("game", replace: true);
    }

    [Fact]
    public void ALevelBegins()
    {
        SessionAssistant.main.isAutoplay = true;
        for (var i = 0; i < 8; i++)
        {
            Step(30);
            Console.WriteLine($"{i} dialog {UIAssistant.main.CurrentDialogName} anim {UIAssistant.animationCount} playing {SessionAssistant.main.isPlaying} moves {SessionAssistant.main.movesCount} slots {Slot.all.Count} busy {SessionAssistant.busyCount} {SessionAssistant.main.gameOverState} {SessionAssistant.main.score} L{LevelProfile.Main?.level}");
        }
    }
}
