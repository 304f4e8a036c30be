namespace Game;

/// <summary>How some types of buffs look.</summary>
public abstract class BuffAssetData : DataAsset
{
    public List<RewardType> ApplicableBuffTypes = [];
}

/// <summary>The look of a buff that acts in a level.</summary>
public sealed class InLevelBuffAssetData : BuffAssetData
{
    /// <summary>A template for a screen, whose first text gets the amount.</summary>
    public AssetByGuidBundleReference? IntroAnimation;
}
