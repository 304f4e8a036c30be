namespace SharedCore;

/// <summary>Shows the same text as another label, for shadows and copies of a title.</summary>
public sealed class UpdateLabelFromTargetLabel : Component
{
    [Required]
    public Text? Label;

    [Required]
    public Text? Target;

    protected override void OnFrame()
    {
        if (Label != null && Target != null && Label.Value != Target.Value)
            Label.Value = Target.Value;
    }
}
