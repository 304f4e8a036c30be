using System.Collections.Generic;
using System.Linq;

namespace Game;

/// <summary>The arrow, and whatever hits like one.</summary>
public static class IGBArrowLogic
{
    /// <summary>Hits one cell: its blockers and those that feel an arrow fly past, and then the piece, if it lies free.</summary>
    public static void ArrowCrush(Slot target, bool force)
    {
        var chips = target.chip == null ? null : new List<Chip> { target.chip };
        if (chips != null)
            BlocksHitWith(chips).ConvertAll(static block => block.slot).ForEach(Crush);

        Crush(target);
        if (target.chip == null || target.blockTop != null)
            return;
        target.chip.solution = new Solution { chips = chips ?? [], head = target.chip };
        target.chip.DestroyChip(forced: false, isCaptureBombBlast: false, isCaptureBombTarget: false);

        void Crush(Slot cell) =>
            FieldAssistant.main.BlockCrush(cell.coord, radius: 0, chips, force, isArrowShot: true, isCaptureBombBlast: false);
    }

    private static List<IBlock> BlocksHitWith(List<Chip> chips)
    {
        var blocks = FieldAssistant.main.GetAffectedBlocks(chips, isArrowShot: true);

        // There is nothing to multiply when the piece is not collected but only wrapped into a bubble.
        var isCollected = chips[0].logic is SimpleChip piece && (piece.hasBubble || !blocks.Exists(static block => block is BubblePool));
        return [.. blocks.Where(block => isCollected || block is not Multiplier).OrderByDescending(static block => block.GetPriority())];
    }
}
