using System.Collections.Generic;

namespace Engine;

/// <summary>
/// States, the clips that they play and the ways between them. Shared by all animators that use it; what differs between
/// them is kept by <see cref="Animator"/>.
/// </summary>
public class AnimatorGraph : Asset
{
    public List<AnimatorParameter> Parameters { get; } = [];

    public List<AnimatorLayer> Layers { get; } = [];

    /// <summary>The clip that a state plays here; see <see cref="AnimatorOverride"/>.</summary>
    public virtual AnimationClip? ClipOf(AnimatorState state) => state.Clip;
}

/// <summary>The same graph with some clips exchanged, by the names of the clips that they replace.</summary>
public sealed class AnimatorOverride : AnimatorGraph
{
    public AnimatorOverride(AnimatorGraph original)
    {
        Original = original;
        Name = original.Name;
        Parameters.AddRange(original.Parameters);
        Layers.AddRange(original.Layers);
    }

    public AnimatorGraph Original { get; }

    public Dictionary<string, AnimationClip> Clips { get; } = [];

    public override AnimationClip? ClipOf(AnimatorState state)
    {
        var clip = Original.ClipOf(state);
        return clip != null && Clips.TryGetValue(clip.Name, out var replacement) ? replacement : clip;
    }
}

public enum ParameterType
{
    Float,
    Int,
    Bool,

    /// <summary>A bool that falls back by itself when a transition has used it.</summary>
    Trigger,
}

public sealed class AnimatorParameter
{
    [Identity]
    public string Name { get; set; } = "";

    public ParameterType Type { get; set; }

    public float Default { get; set; }
}

/// <summary>States of which one is current. Layers run side by side; later ones have the last word.</summary>
public sealed class AnimatorLayer
{
    public string Name { get; set; } = "Base";

    /// <summary>Where it begins; the first state when empty.</summary>
    public string Start { get; set; } = "";

    public List<AnimatorState> States { get; } = [];

    /// <summary>Ways that are open from every state.</summary>
    public List<AnimatorTransition> FromAny { get; } = [];
}

public sealed class AnimatorState
{
    [Identity]
    public string Name { get; set; } = "";

    /// <summary>A state without a clip counts as played through at once.</summary>
    public AnimationClip? Clip { get; set; }

    public float Speed { get; set; } = 1;

    /// <summary>In the order in which they are tried.</summary>
    public List<AnimatorTransition> Transitions { get; } = [];

    /// <summary>Originals; each animator runs its own copies.</summary>
    public List<StateBehaviour> Behaviours { get; } = [];
}

public sealed class AnimatorTransition
{
    public string To { get; set; } = "";

    /// <summary>All must hold. Without any, the way opens when the clip has been played.</summary>
    public List<AnimatorCondition> Conditions { get; } = [];

    /// <summary>How much of the clip must have been played, 1 being once; below 0 it does not matter.</summary>
    public float After { get; set; } = -1;

    /// <summary>Seconds in which one state leads over into the next.</summary>
    public float Blend { get; set; }
}

public enum Comparison
{
    Is,
    IsNot,
    Above,
    Below,
}

/// <summary>Compares a parameter; switches and triggers are 1 when set.</summary>
public readonly record struct AnimatorCondition(string Parameter, Comparison Comparison = Comparison.Is, float Value = 1);

/// <summary>What a designer attaches to a state: it hears when the state is entered, each frame and when it is left.</summary>
public abstract class StateBehaviour
{
    public virtual void OnEnter(Animator animator, AnimatorStateInfo state, int layer) { }

    public virtual void OnUpdate(Animator animator, AnimatorStateInfo state, int layer) { }

    public virtual void OnExit(Animator animator, AnimatorStateInfo state, int layer) { }

    internal StateBehaviour Copy() => (StateBehaviour)MemberwiseClone();
}

/// <summary>A look at a running state.</summary>
/// <param name="Progress">How often the clip has been played: 0 at its start, 1 at its end, more while it repeats.</param>
/// <param name="Length">Of the clip, in seconds.</param>
public readonly record struct AnimatorStateInfo(string Name, float Progress, float Length, bool Loops);
