namespace Game;

/// <summary>What the daily event brings along besides. The flower that it brings for its levels is called <c>SEGF</c>.</summary>
public sealed class DailyLevelOffPathEventData : SLTLEventData
{
    /// <summary>Shown when a level has no moves left, and when it is to be given up.</summary>
    public AssetByGuidBundleReference? AreYouSureUI;

    /// <summary>Shown on the map when the wins in a row have come to an end.</summary>
    public AssetByGuidBundleReference? RewardResetUI;

    /// <summary>For the page that offers the boosters, and its place there.</summary>
    public SceneObject? PreGameBoostScreenTeaserTemplate;

    public int PreGameBoostTeaserInjectionIndex;

    /// <summary>For the page that offers the level, and its place there.</summary>
    public SceneObject? StartLevelScreenTeaserTemplate;

    public int StartLevelTeaserInjectionIndex;
}
