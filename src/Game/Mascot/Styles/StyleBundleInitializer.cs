namespace Game;

/// <summary>Offers what a bundle of later styles has to whoever keeps the styles.</summary>
public sealed class StyleBundleInitializer : IBundleInitialize
{
    [Required]
    public AssetByGuidBundleReference[] StyleDefinitionBundleAssets = [];

    public override void Initialize() => Array.ForEach(StyleDefinitionBundleAssets, StylesAssistant.StyleAvailable.Broadcast);
}
