namespace Game;

/// <summary>An object that appears shows its animator's state at once, not a frame later.</summary>
public sealed class AnimatorFixer : Component
{
    protected override void OnEnabled() => GetComponent<Animator>()!.Advance(0);
}

/// <summary>Begins a state anew whose clip does not loop.</summary>
public sealed class ResetAnimationAtEnd : StateBehaviour
{
    public override void OnUpdate(Animator animator, AnimatorStateInfo state, int layer)
    {
        if (state.Progress > 1)
            animator.Play(state.Name, layer);
    }
}
