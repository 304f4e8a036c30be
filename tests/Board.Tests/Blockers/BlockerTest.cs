using System;
using System.Collections.Generic;
using System.Linq;

namespace Game.Tests.Match3.Blockers;

/// <summary>Boards on which a star is the blocker in question.</summary>
public abstract class BlockerTest : PlayTest
{
    private const int LongestShow = 300;

    /// <param name="describe">What the level says about the cells with a star.</param>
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

    /// <summary>Hits whatever a match of these pieces hits.</summary>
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
        for (var frame = 0; frame < LongestShow && (SessionAssistant.busyCount > 0 || Session.isChipDestroyPaused()); frame++)
            Step();
        Assert.Equal((0, false), (SessionAssistant.busyCount, Session.isChipDestroyPaused()));
        Step(2);
        Assert.Equal(0, Session.Held.Priorities);
    }
}
