using System;
using System.Collections.Generic;
using System.Linq;

namespace Game.Tests.Match3.Blockers;

/// <summary>Boards drawn as text, with a star for each cell of the blocker under test.</summary>
public abstract class BlockerTest : PlayTest
{
    private const int MaxFramesToSettle = 300;

    /// <param name="describe">Changes the level's settings of each cell with a star.</param>
    protected void Build(Action<SlotSettings> describe, CollectionType target, params string[] rows)
    {
        var level = Level(rows);
        foreach (var slot in level.slots.Where(slot => rows[rows.Length - 1 - slot.position.y][slot.position.x] == '*'))
        {
            slot.chip = "";
            slot.color_id = 0;
            describe(slot);
        }

        level.SetCollectionTargetCount(target, 9, -1);
        Build(level);
    }

    protected void Build(string kind, int strength, CollectionType target, params string[] rows) =>
        Build(slot => (slot.block_type, slot.block_level) = (kind, strength), target, rows);

    /// <summary>Hits the blockers that a match of these pieces would hit.</summary>
    protected static void Match(params Chip[] pieces)
    {
        Session.GetMovementID();
        var chips = pieces.ToList();
        foreach (var block in Board.GetAffectedBlocks(chips, isArrowShot: false))
            block.BlockCrush(chips, force: false);
    }

    /// <summary>Runs the game until nothing keeps the board busy any more.</summary>
    protected void Settle()
    {
        Step(2);
        for (var frame = 0; frame < MaxFramesToSettle && (SessionAssistant.busyCount > 0 || Session.isChipDestroyPaused()); frame++)
            Step();
        Assert.Equal((0, false), (SessionAssistant.busyCount, Session.isChipDestroyPaused()));
        Step(2);
        Assert.Equal(0, Session.Held.Priorities);
    }
}
