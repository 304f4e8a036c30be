namespace Game;

/// <summary>Writes a whole number between two bounds. A clip or a slider sets the position between them.</summary>
public sealed class NumberTextSlider : Component
{
    public float NumberMin = 100;
    public float numberMax = 1000;

    [Required]
    public Text? text;

    private float oldSlider = 0.5f;

    public float slider01 { get; set; } = 0.5f;

    [Operation]
    public void UpdateText()
    {
        oldSlider = slider01 = Math.Clamp(slider01, 0, 1);
        if (text == null)
            EngineLog.Error($"NumberTextSlider text field is NULL, asign {nameof(Text)} text to it pretty please.");
        else
            text.Value = ((int)float.Lerp(NumberMin, numberMax, slider01)).ToString(CultureInfo.InvariantCulture);
    }

    protected override void OnStarted() => UpdateText();

    protected override void OnFrame()
    {
        if (slider01 != oldSlider)
            UpdateText();
    }
}
