namespace Vandrel.KZ.Mediator.Monitoring;

/// <summary>A field that takes only what suits it.</summary>
public sealed class DebugInputSceneObject : PoolObject
{
    [Required] private Text nameText;
    [Required] private InputField valueInputField;

    [Runtime]
    public string Value
    {
        get => valueInputField.Value;
        set => valueInputField.Show(value);
    }

    /// <param name="onValidateInput">Gets the text, the place in it and the letter that is typed there, and gives the one to take; 0 takes none.</param>
    public void Setup(string label, Func<string, int, char, char>? onValidateInput)
    {
        nameText.Value = label;
        valueInputField.Filter = onValidateInput;
    }
}
