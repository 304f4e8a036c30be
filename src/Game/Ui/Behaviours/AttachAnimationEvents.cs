namespace Game;

/// <summary>Calls what a designer has bound at moments of a clip. All users of the clip hear of them, so each knows its own.</summary>
public sealed class AttachAnimationEvents : Component
{
    private readonly List<(AnimationClip Clip, ClipEvent Event)> attached = [];

    public string clipName = "";

    /// <summary>Off, or without an animator, the clip is one of a player's.</summary>
    public bool useAnimator = true;

    /// <summary>Clips have no frames of their own.</summary>
    public float framesPerSecond = 30;

    public List<FrameCallback> callbacks = [];

    [Operation] public void ExecuteCallback(FrameCallback reached)
    {
        if (callbacks.Contains(reached))
            reached.callback.Invoke();
    }

    protected override void OnStarted()
    {
        foreach (var clip in Clips().OfType<AnimationClip>().Where(clip => clip.Name == clipName).Distinct())
        {
            foreach (var call in callbacks)
            {
                var time = (call.frame / framesPerSecond) + (call.frame < 0 ? clip.Length + 1 : 0);
                var moment = new ClipEvent(Math.Clamp(time, 0, clip.Length), nameof(ExecuteCallback), call);
                clip.Events.Add(moment);
                attached.Add((clip, moment));
            }
        }
    }

    protected override void OnDestroyed() => attached.ForEach(static pair => pair.Clip.Events.Remove(pair.Event));

    private IEnumerable<AnimationClip?> Clips()
    {
        if (useAnimator && GetComponentInChildren<Animator>() is Animator { Graph: AnimatorGraph graph })
            return graph.Layers.SelectMany(static layer => layer.States).Select(graph.ClipOf);
        return GetComponentInChildren<ClipPlayer>() is ClipPlayer player ? player.Clips : [];
    }

    public sealed class FrameCallback
    {
        /// <summary>Below 0 it counts back from one second behind the clip's end.</summary>
        public int frame;

        public EventList callback { get; } = new();
    }
}
