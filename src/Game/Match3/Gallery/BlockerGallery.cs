using System.Collections.Generic;
using Engine;
using Tessary.Utils;

namespace Game;

/// <summary>A board of blockers which are all hit from time to time: to look at each of their states, and at what a hit does.</summary>
public sealed class BlockerGallery : Component
{
    private const int LevelId = 1_000_000;

    /// <summary>Its path below the levels.</summary>
    [Content]
    private string level = "";

    [Content]
    private float secondsBetweenHits = 3;

    protected override IEnumerator<Wait> OnStartedRoutine()
    {
        Level.LoadLevelBinary(LevelId, "levels." + level, ProgressionType.MainMap);
        LevelProfile.Main = Level.MainLevelsCached[LevelId];
        AudioAssistant.main.AddAudioSFXgroup(AudioAssistant.AudioGroup.gameplay);
        var session = SessionAssistant.main;
        session.Reset();
        yield return Wait.For(FieldAssistant.main.CreateField());
        session.StartSession();
        UIAssistant.main.ShowDialog("Field");
        yield return Wait.Frame;
        yield return Wait.For(GameCamera.main.ShowFieldWithTransitionRoutine());
        session.isPlaying = true;
        while (true)
        {
            yield return Wait.Seconds(secondsBetweenHits);
            session.swapEvent++;
            session.GetMovementID();
            foreach (var slot in Slot.all)
                Hit(slot);
            yield return Wait.For(session.TurnState(checkMatches: false));
            Bush.Grow();
            foreach (var slot in Slot.all)
            {
                if (slot.block != null)
                    slot.block.OnNewTurn();
            }
        }
    }

    /// <summary>As a match in the cell would, and enchantment. Ordinary pieces stay where nothing else is to be seen.</summary>
    private static void Hit(Slot slot)
    {
        var piece = PieceFor(slot);
        List<Chip>? chips = piece == null ? null : [piece];
        var isOrdinary = slot.chip != null && slot.chip.chipType == "SimpleChip";
        foreach (var layer in new[] { slot.block, slot.blockTop, slot.blockBottom })
        {
            if (layer == null)
                continue;
            layer.BlockCrush(chips, force: false);
            layer.BlockEnchant(force: false);
            isOrdinary = false;
        }

        if (slot.chip != null && !isOrdinary)
            slot.chip.DestroyChip(forced: false, isCaptureBombBlast: false, isCaptureBombTarget: false);
    }

    /// <summary>Where no piece can be, one beside the cell, from another side each time.</summary>
    private static Chip? PieceFor(Slot slot)
    {
        if (slot.chip != null)
            return slot.chip;
        var neighbour = slot[Utils.straightSides[SessionAssistant.main.swapEvent % Utils.straightSides.Length]];
        return neighbour == null ? null : neighbour.chip;
    }
}
