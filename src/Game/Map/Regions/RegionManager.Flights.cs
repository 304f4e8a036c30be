namespace Game;

/// <summary>What flies over the regions: templates with a <see cref="FlyingObjectOnSceneOperation"/> each.</summary>
public sealed partial class RegionManager
{
    [Required]
    public AssetByGuidBundleReference MainMap_StarFly;

    public AssetByGuidBundleReference? DefaultScrollFlyingOperation;
    public AssetByGuidBundleReference? RoyalTournamentScrollFlyingOperation;
    public AssetByGuidBundleReference? RoyalTournamentCrownFlyingOperation;
    public MapFlowPriorityType RoyalTournamentCrownFlyPriority = MapFlowPriorityType.MapFXReturnOperations;

    /// <summary>Seconds between two stars after a level.</summary>
    public float DelayBetweenStars = 0.7f;
}
