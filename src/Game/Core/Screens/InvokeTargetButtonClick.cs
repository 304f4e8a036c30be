using Game;

namespace SharedCore;

/// <summary>Clicks another button, for a picture or an animation that stands for it.</summary>
public sealed class InvokeTargetButtonClick : Component
{
    [Required]
    public Button? TargetButton;

    [Operation]
    public void OnClick()
    {
        if (TargetButton != null)
            TargetButton.OnClickInvoke();
    }
}
