namespace Game;

/// <summary>A star on the score bar. Once it rests, its clip switches the animator off.</summary>
public class FieldScoreBarStar : Component
{
    [Operation] public void DisableAnimator() => GetComponent<Animator>()!.Enabled = false;
}
