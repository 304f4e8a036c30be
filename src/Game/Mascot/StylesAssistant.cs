namespace Game;

/// <summary>What the mascot can wear.</summary>
public sealed class StylesAssistant : MonoService<StylesAssistant>
{
    public List<Style> Styles { get; } = [];

    /// <summary>None for an unknown name.</summary>
    public Style? GetStyleById(string id) => Styles.Find(style => style.Id == id);
}

/// <summary>A picture that lies over the mascot, and its name.</summary>
public sealed class Style
{
    public string Id = "";

    public Sprite Icon;

    [TextKey]
    public string Title = "";

    public string GetTitleTextLocalized() => Texts.Show(Title);
}
