namespace Vandrel.KZ.Mediator.Monitoring;

/// <summary>The arrow of something that can be unfolded.</summary>
public sealed class DropDownIcon : Component
{
    [Required] private Image icon;
    [Content] private float foldRotation;
    [Content] private float unfoldRotation = 90;

    [Runtime]
    public bool IsUnfold
    {
        set => icon.Transform.LocalAngle = value ? unfoldRotation : foldRotation;
    }

    [Runtime]
    public bool IsVisible
    {
        set => icon.Enabled = value;
    }
}
