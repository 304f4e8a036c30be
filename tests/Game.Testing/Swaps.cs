using System.Collections.Generic;
using System.Linq;

namespace Game.Tests;

/// <summary>What a player who waits for the first or next move can do on the board.</summary>
public static class Swaps
{
    /// <summary>All possible swaps, including those of boosters on the board: one of these may be the only move that is left.</summary>
    public static List<Move> All() => [.. SessionAssistant.main.FindMoves(forHint: false), .. OfBoosters()];

    private static IEnumerable<Move> OfBoosters() => Slot.GetFiltered(static slot => slot.chip != null && slot.chip.logic is CRBChip)
        .SelectMany(static slot => slot.chip!.logic.GetSwappableSlots().Select(other => new Move(slot.coord, other.coord)));
}
