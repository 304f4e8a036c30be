namespace Game;

/// <summary>Swallows the piece over it and gives a drop of water for it.</summary>
public class WishingWell() : GivingBasin(CollectionType.WaterDrop, "dunk", "WishingWellActivate", seconds: 1.3f)
{
    public override int GetPriority() => BlockPriority.Lowest;

    public override bool CanBeTargetOfBoost(Boost.Type boost) => boost switch
    {
        Boost.Type.IGBArrow => true,
        Boost.Type.IGBSuperVolley or Boost.Type.PGBArrowVolley => slot.chip != null && slot.chip.collectableChip != null,
        _ => false,
    };

    protected override bool Wants(Chip piece) => piece.chipType != "Barrel";
}
