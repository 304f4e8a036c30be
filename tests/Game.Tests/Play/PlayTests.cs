using System.Linq;
using Engine;
using Tessary.Utils;

namespace Game.Tests.Play;

/// <summary>The whole game, as the program runs it, without a window.</summary>
public class PlayTests() : GameTest(withGameContent: true)
{
    [Fact]
    public void EveryLevelIsPlayedToItsEndAndLeavesNothingHeld()
    {
        using var player = new AutoPlayer(World);
        foreach (var level in Enumerable.Range(1, RegionManager.Instance.TotalLevelsCount()))
        {
            var attempt = player.Play(level, seed: level);
            Assert.True(attempt.MovesTaken > 3, attempt.ToString());
            Assert.Equal(
                (0, 0, 0, true),
                (SessionAssistant.busyCount, UIAssistant.animationCount, ControlAssistant.main._uiBlockingRequests,
                    !SessionAssistant.main.isChipDestroyPaused()));
        }
    }

    [Fact]
    public void ASwipeOnTheBoardIsAMove()
    {
        LevelSequence.First = 1;
        World.Scenes.Load("game", replace: true);
        StepUntil(() => SessionAssistant.main.IsWaitingForMove);
        var moves = SessionAssistant.main.movesCount;
        var move = SessionAssistant.main.FindMoves(forHint: false)[0];
        PutPointerOn(move.from);
        World.Input.Press(MouseButton.Left);
        Step();
        PutPointerOn(move.to);
        Step(60);
        Assert.Equal(moves - 1, SessionAssistant.main.movesCount);
    }

    private void PutPointerOn(int2 cell)
    {
        var place = GameCamera.cam.WorldToScreen(Slot.GetSlot(cell)!.Transform.Position);
        World.Input.Move(new(place.X, place.Y));
    }
}
