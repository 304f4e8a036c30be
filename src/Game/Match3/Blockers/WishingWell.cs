using System.Collections.Generic;
using Engine;

namespace Game;

/// <summary>Swallows the piece over it and gives a drop of water for it.</summary>
public class WishingWell : Basin
{
    private const float FlyTime = 0.4f;

    /// <summary>What sinks with the piece.</summary>
    [Required]
    [Content]
    private Transform pieceHolder;

    [Required]
    [Content]
    private SceneObject drop;

    /// <summary>For an enchanted piece.</summary>
    [Required]
    [Content]
    private SceneObject dropEnchanted;

    public override int GetPriority() => BlockPriority.Lowest;

    public override bool CanBeTargetOfBoost(Boost.Type boost) => boost switch
    {
        Boost.Type.IGBArrow => true,
        Boost.Type.IGBSuperVolley or Boost.Type.PGBArrowVolley => slot.chip != null && slot.chip.collectableChip != null,
        _ => false,
    };

    protected override bool Wants(Chip piece) => piece.chipType != "Barrel";

    protected override IEnumerator<Wait> Take(Chip piece)
    {
        var value = piece.collectableChip!.GetCollectionValue();
        var isEnchanted = piece.collectableChip.isEnchanted();
        using (SessionAssistant.main.PauseChipDestroy())
        using (SessionAssistant.TakeBusy())
        {
            if (piece.logic is SimpleChip { hasBubble: true } simple)
                simple.StartRoutine(simple.PopBubble(putPieceBackInstantly: true));
            clips.Play(isEnchanted ? "dunk-enchanted" : "dunk");
            piece.Transform.SetParent(pieceHolder);
            AudioAssistant.Shot("WishingWellActivate");
            yield return Wait.Seconds(0.36);

            // The cell stays taken until the drop has arrived, so nothing falls into the water meanwhile.
            piece.busy = true;
            piece.Destroying = false;
            piece.SceneObject.Active = false;
            yield return Wait.Seconds(0.94);
        }

        var gift = isEnchanted ? dropEnchanted : drop;
        yield return Wait.For(gift.SendToTarget(Transform.Position, CollectionType.WaterDrop, value, FlyTime, scale: 1));
        ShowCount(CollectionType.WaterDrop, value);
        piece.busy = false;
        piece.ParentRemove();
        Destroy(piece.SceneObject);
    }
}
