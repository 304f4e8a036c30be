using System.Collections.Generic;
using System.Linq;
using Engine;
using Tessary.Utils;

namespace Game;

/// <summary>A board alone, which plays by itself: to look at how it moves.</summary>
public sealed class BoardGallery : Component
{
    /// <summary>The shape, the top row first: a blank is a hole, everything else a cell.</summary>
    [Content]
    private List<string> rows = [];

    [Content]
    private List<CollectionType> targets = [];

    [Content]
    private int colours = 6;

    protected override IEnumerator<Wait> OnStartedRoutine()
    {
        LevelProfile.Main = MakeLevel();
        yield return Wait.For(FieldAssistant.main.CreateField());
        yield return Wait.For(GameCamera.main.ShowFieldWithTransitionRoutine());
        var session = SessionAssistant.main;
        session.isPlaying = true;
        while (true)
        {
            yield return Wait.Seconds(0.5);
            var move = session.FindMoves(forHint: false).OrderBy(move => move.potencial).LastOrDefault();
            if (move == null)
                continue;
            session.swapEvent++;
            session.Swap(Slot.GetSlot(move.from)!.chip, Slot.GetSlot(move.to)!.chip);
            var solutions = new List<Solution>();
            for (session.FindSolutions(solutions); solutions.Count > 0; session.FindSolutions(solutions))
            {
                foreach (var solution in solutions)
                {
                    foreach (var chip in solution.chips)
                    {
                        chip.solution = solution;
                        chip.DestroyChip(false, false, false);
                    }
                }
                solutions.Clear();
                while (SessionAssistant.busyCount > 0)
                    yield return Wait.Frame;
                for (var quiet = 0; quiet < 2;)
                {
                    yield return Wait.Frame;
                    foreach (var slot in Slot.all.OrderBy(slot => slot.y))
                        slot.slotGravity.ManualUpdate();
                    foreach (var slot in Slot.all.OrderBy(slot => slot.y))
                        slot.slotGravity.ManualLateUpdate();
                    foreach (var generator in SlotGenerator.ActiveSlotGenerators)
                        generator.ManualUpdate();
                    quiet = SessionAssistant.busyCount == 0 ? quiet + 1 : 0;
                }
            }
        }
    }

    private LevelProfile MakeLevel()
    {
        var level = new LevelProfile();
        for (var y = 0; y < rows.Count; y++)
        {
            for (var x = 0; x < rows[y].Length; x++)
            {
                if (rows[y][x] == ' ')
                    continue;
                var isTop = y == 0 || x >= rows[y - 1].Length || rows[y - 1][x] == ' ';
                level.slots.Add(new SlotSettings(x, rows.Count - 1 - y) { chip = "SimpleChip", generator = isTop });
            }
        }

        for (var colour = 0; colour < colours; colour++)
            level.pieceTypes[colour] = true;
        foreach (var target in targets)
            level.SetCollectionTargetCount(target, 99, -1);
        return level;
    }
}
