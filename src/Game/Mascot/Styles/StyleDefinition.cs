namespace Game;

/// <summary>What a style looks like: its picture, and the template that dresses the mascot.</summary>
public sealed class StyleDefinition : DataAsset
{
    /// <summary>Of the style. Content writes it as `style`, since every table has an `id` already.</summary>
    [ContentName("style")]
    public new string Id = "";

    [Required]
    public Sprite? Icon;

    [Required]
    public AssetByGuidBundleReference? TemplateReference;

    private SceneObject? template;

    /// <summary>Loaded when it is first asked for. None when that fails, and the next to ask tries again.</summary>
    public SceneObject? Template
    {
        get
        {
            if (template == null)
                template = ContentAssistant.main!.LoadResource<SceneObject>(TemplateReference);
            if (template == null)
                Log.Error("Failed to load the style's template from bundle: " + TemplateReference?.AssetBundleName);
            return template;
        }
    }
}
