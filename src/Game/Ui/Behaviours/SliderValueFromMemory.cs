namespace Game;

/// <summary>A slider that appears where a preference says; at 0 when there is none.</summary>
public sealed class SliderValueFromMemory : Component
{
    public string key = "";

    [Required]
    private Slider slider;

    protected override void OnEnabled() => slider.Value = Preferences.GetFloat(key);
}
