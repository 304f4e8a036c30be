using System.Collections.Generic;
using System.Numerics;

namespace Game;

/// <summary>Small questions about groups of pieces.</summary>
public static partial class Game3Utility
{
    public static Vector3 CalculateCenterOfChips(IReadOnlyCollection<Chip> chips)
    {
        var sum = Vector3.Zero;
        var count = 0;
        foreach (var chip in chips)
        {
            // Pieces that are gone already would pull the centre towards the middle of the world.
            if (chip == null)
                continue;
            sum += chip.Transform.Position;
            count++;
        }

        return count == 0 ? sum : sum / count;
    }
}
