namespace Game;

/// <summary>Ends a sound that repeats, when the state is entered or when it is left.</summary>
public sealed class StopSound : StateBehaviour
{
    public string SoundClipName = "";

    public bool StopOnStateExit;

    public override void OnEnter(Animator animator, AnimatorStateInfo state, int layer)
    {
        if (!StopOnStateExit && AudioAssistant.HasInstance())
            AudioAssistant.Instance.StopLoopingSound(SoundClipName);
    }

    public override void OnExit(Animator animator, AnimatorStateInfo state, int layer)
    {
        if (StopOnStateExit && AudioAssistant.HasInstance())
            AudioAssistant.Instance.StopLoopingSound(SoundClipName);
    }
}
