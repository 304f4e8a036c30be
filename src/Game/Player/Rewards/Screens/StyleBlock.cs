namespace Game;

/// <summary>The mascot, dressed in what was won, with its name below.</summary>
public sealed class StyleBlock : Component
{
    [Required]
    private Image StyleIcon;

    [Required]
    private Text StyleText;

    /// <summary>False, and nothing to see, for a style that nobody knows.</summary>
    public bool Show(string? styleId)
    {
        var style = StylesAssistant.HasInstance() ? StylesAssistant.Instance.FindStyle(styleId) : null;
        SceneObject.Active = style != null;
        if (style == null)
            return false;
        StyleIcon.Sprite = style.Icon;
        StyleText.Value = style.GetTitleTextLocalized();
        return true;
    }
}
