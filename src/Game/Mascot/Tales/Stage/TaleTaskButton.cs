namespace Game;

public enum TaleButtonState
{
    /// <summary>Its turn has not come.</summary>
    Locked,

    /// <summary>Its turn has come, and the player is too poor.</summary>
    Unlocked,

    Ready,
    Complete,
}

/// <summary>A task of the tale, as it is offered to the player.</summary>
public sealed class TaleTaskButton : Component
{
    public TaleButtonState ButtonState;

    [Required]
    public Animator ButtonAnimator;

    public string AnimatorTransitionParameterName = "State";

    public void SetState(TaleButtonState state)
    {
        ButtonState = state;
        ButtonAnimator.SetInteger(AnimatorTransitionParameterName, (int)state);
    }

    protected override void OnEnabled() => SetState(ButtonState);
}
