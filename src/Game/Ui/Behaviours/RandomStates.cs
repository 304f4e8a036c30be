namespace Game;

/// <summary>Plays another clip each time that the state is entered.</summary>
public class PlayRandomReplacementAnimation : StateBehaviour
{
    /// <summary>What the state plays in its graph.</summary>
    public AnimationClip? OriginalClip;

    public bool IncludeOriginalClip = true;
    public List<AnimationClip> PossibleReplacementClips = [];

    public override void OnEnter(Animator animator, AnimatorStateInfo state, int layer)
    {
        if (OriginalClip == null)
            return;
        var clips = PossibleReplacementClips.Union(GetAdditionalReplacementClips()).ToList();
        if (IncludeOriginalClip || clips.Count == 0)
            clips.Add(OriginalClip);
        animator.ReplaceClip(OriginalClip.Name, clips[Chance.Shared.Range(0, clips.Count)]);
    }

    /// <summary>Those that are known only while the game runs.</summary>
    protected virtual IEnumerable<AnimationClip> GetAdditionalReplacementClips() => [];
}

/// <summary>Fires a trigger a while after the state was entered. The curve says how likely each part of the longest wait is.</summary>
public sealed class PlayAnimByCurveSample : StateBehaviour
{
    private const int Steps = 100;

    public Curve ProbabilityCurve = new(new CurveKey(0, 1), new CurveKey(1, 1));
    public float MaxWaitTime = 10;
    public string ParamterTriggerName = "";

    private AnimationCurveSampler? _sampler;
    private float? wait;

    public override void OnEnter(Animator animator, AnimatorStateInfo state, int layer) => DoSample();

    public override void OnUpdate(Animator animator, AnimatorStateInfo state, int layer)
    {
        if (wait == null || (wait -= Time.Delta) > 0)
            return;
        wait = null;
        if (ParamterTriggerName.Length > 0)
            animator.SetTrigger(ParamterTriggerName);
        else
            Log.Error("ParamterTriggerName is null or empty");
    }

    public override void OnExit(Animator animator, AnimatorStateInfo state, int layer) => wait = null;

    /// <summary>Begins a wait, unless there is one.</summary>
    public void DoSample() => wait ??= (_sampler ??= new(ProbabilityCurve, Steps)).Sample() * MaxWaitTime;
}

/// <summary>Draws a number on which the graph can choose its way.</summary>
public sealed class RandomizeAnimatorParam : StateBehaviour
{
    public string intParamName = "idle_flavor";
    public int minValue;

    /// <summary>It can come up, too.</summary>
    public int maxValue = 1;

    public override void OnEnter(Animator animator, AnimatorStateInfo state, int layer) =>
        animator.SetInteger(intParamName, Chance.Shared.Range(minValue, maxValue + 1));
}
