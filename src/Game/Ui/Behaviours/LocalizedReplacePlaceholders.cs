namespace Game;

/// <summary>Fills places in the text beside it, in every language, so that one sentence serves several screens.</summary>
public sealed class LocalizedReplacePlaceholders : Component
{
    /// <summary>In this order: a value may bring a place for a later one.</summary>
    [Content]
    private List<PlaceholderReplacement> _placeholderReplacements = [];

    private Text label;
    private string key = "";

    protected override void OnCreated()
    {
        label = GetComponent<Text>()!;
        key = label.Key;
    }

    protected override void OnEnabled()
    {
        Texts.Changed += Fill;
        Fill();
    }

    protected override void OnDisabled() => Texts.Changed -= Fill;

    private void Fill()
    {
        var text = key.Length > 0 ? Texts.Show(key) : label.Value;
        foreach (var (placeholder, value) in _placeholderReplacements)
        {
            if (!string.IsNullOrEmpty(placeholder) && !string.IsNullOrEmpty(value))
                text = text.Replace(placeholder, value);
        }

        label.Value = text;
    }

    public readonly record struct PlaceholderReplacement(string Placeholder, string ReplacementValue);
}
