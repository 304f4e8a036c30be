namespace Game;

/// <summary>The texts of the styles come in a bundle, and reach them whenever it is there.</summary>
public partial class StylesAssistant
{
    private const string MetadataPath = RootPath + ".metadata" + AssetBundleKey;

    private void ParseMetadata()
    {
        var file = ConfigBundle.Open(MetadataPath);
        file.WhenDone(() =>
        {
            if (file.IsListed && file.Bundle == null)
                Log.Error("Failed to load asset bundle for styles metadata");
            UseMetadata(ContentAssistant.main!.LoadResource<StylesMetadata>(_metadataBundleRef));
        });
    }

    private void UseMetadata(StylesMetadata? next)
    {
        if (next == null)
            Log.Error("Failed to load StylesMetadata SCOB: " + _metadataBundleRef.AssetBundleName);
        if (next == null || next == _stylesMetadata)
            return;
        _stylesMetadata = next;
        _styles.ForEach(HandOverTexts);
        if (next.LanguageFontAssociations.Length > 0)
            StartRoutine(LoadFonts(next.LanguageFontAssociations));
        MessengerEvents.StylesAssistant.OnCollectionDataChanged.Broadcast();

        static IEnumerator<Wait> LoadFonts(GhFontLoader.LanguageFontAssociation[] fonts)
        {
            yield return Wait.Until(GhFontLoader.HasInstance);
            GhFontLoader.Instance.LoadAuxiliaryLanguageFontAssociations(fonts, localize: true);
        }
    }

    private void HandOverTexts(Style style)
    {
        if (_stylesMetadata != null && _stylesMetadata.StyleMetadata.Find(entry => entry.StyleId == style.Id) is { } entry)
            style.LocalizationKeys = entry.LocalizationKeys;
    }
}
