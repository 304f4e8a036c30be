using System;
using System.Linq;
using Engine;
using Tessary.Utils;

namespace Game.Tests.Play;

/// <summary>The whole game, as the program runs it, without a window.</summary>
public class PlayTests : WholeGameTest
{
    [Fact]
    public void EveryLevelIsPlayedToItsEndAndLeavesNothingHeld()
    {
        using var player = new AutoPlayer(World);
        foreach (var level in Enumerable.Range(1, RegionManager.Instance.TotalLevelsCount()))
        {
            var attempt = player.Play(level, seed: level);
            Assert.True(attempt.MovesTaken > 0, attempt.ToString());
        }
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void ASwipeIsAMoveOnlyIfItMakesAMatch(bool matches)
    {
        Open(level: 1);
        StepIntoLevel();
        var moves = Session.FindMoves(forHint: false);
        var move = matches
            ? moves[0]
            : Slot.all.Where(slot => slot[Side.Right] != null).Select(slot => new Move(slot.coord, slot.coord + Side.Right))
                .First(swap => !moves.Exists(good => (good.from, good.to) == (swap.from, swap.to)));
        var dragged = Slot.GetSlot(move.from)!.chip;
        Mouse.PointAt(Slot.GetSlot(move.from)!);
        World.Input.Press(MouseButton.Left);
        Step();
        Mouse.PointAt(Slot.GetSlot(move.to)!);
        Step(5);
        Assert.True(dragged!.busy);
        Step(55);
        Assert.Equal(
            (LevelProfile.Main!.limit - (matches ? 1 : 0), !matches),
            (Session.movesCount, dragged == Slot.GetSlot(move.from)!.chip && Session.IsWaitingForMove));
    }

    [Fact]
    public void ABoardAtRestAllocatesNothingEvenWhileItHints()
    {
        Open(level: 8);
        StepIntoLevel();
        Step(600);
        AssertFramesTakeNoMemory(600, exceptions: 12);
    }
}
