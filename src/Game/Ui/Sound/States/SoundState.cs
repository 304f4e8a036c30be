namespace Game;

/// <summary>Sounds that an animation's state begins: when it is entered, a while later, or when it is left.</summary>
public abstract class SoundState : StateBehaviour
{
    private double due = double.PositiveInfinity;

    /// <summary>Seconds in the state before it begins; 0 or less for at once.</summary>
    public float Delay = -1;

    /// <summary>Begins when the state is left, and not before.</summary>
    public bool PlayOnExit;

    public override void OnEnter(Animator animator, AnimatorStateInfo state, int layer)
    {
        if (PlayOnExit)
            return;
        if (Delay > 0)
            due = Time.Now + Delay;
        else
            Play(animator);
    }

    public override void OnUpdate(Animator animator, AnimatorStateInfo state, int layer)
    {
        if (Time.Now < due)
            return;
        due = double.PositiveInfinity;
        Play(animator);
    }

    public override void OnExit(Animator animator, AnimatorStateInfo state, int layer)
    {
        if (PlayOnExit)
            Play(animator);
    }

    protected abstract void Begin(Animator animator);

    /// <summary>A template that is looked at alone has nobody to play its sounds.</summary>
    private void Play(Animator animator)
    {
        if (AudioAssistant.HasInstance())
            Begin(animator);
    }
}
