namespace Game;

/// <summary>Says which scenes a bundle brings.</summary>
public sealed class TaleDataBundleInitialize : IBundleInitialize
{
    [Required]
    public List<AssetByGuidBundleReference> ChapterDataAssets = [];

    public override void Initialize() => ChapterDataAssets.ForEach(TalesManager.Events.ChapterDataAvailableEvent.Broadcast);
}
