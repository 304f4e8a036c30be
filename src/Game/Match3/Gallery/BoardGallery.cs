using System.Collections.Generic;
using Engine;
using Tessary.Utils;

namespace Game;

/// <summary>A board alone, which plays by itself: to look at how it moves.</summary>
public sealed class BoardGallery : Component
{
    private const int Endless = 1_000_000;

    /// <summary>The shape, the top row first: a blank is a hole, everything else a cell.</summary>
    [Content]
    private List<string> rows = [];

    [Content]
    private List<CollectionType> targets = [];

    [Content]
    private int colours = 6;

    /// <summary>Shown once the level is known.</summary>
    [Content]
    private SceneObject display;

    protected override IEnumerator<Wait> OnStartedRoutine()
    {
        LevelProfile.Main = MakeLevel();
        display.Active = true;
        var session = SessionAssistant.main;
        session.Reset();
        yield return Wait.For(FieldAssistant.main.CreateField());
        session.StartSession();
        yield return Wait.For(GameCamera.main.ShowFieldWithTransitionRoutine());
        session.isAutoplay = true;
        session.StartGameRoutine();
    }

    private LevelProfile MakeLevel()
    {
        var level = new LevelProfile { limit = Endless };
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
            level.SetCollectionTargetCount(target, Endless, -1);
        return level;
    }
}
