namespace Game;

/// <summary>The story has reached its end.</summary>
public sealed class CutsceneControllerExit : StateBehaviour
{
    public static readonly EventKey CutsceneControllerExitState = new("CutsceneControllerExit.CutsceneControllerExitState");

    /// <summary>Else when the state has been left.</summary>
    public bool BroadcastOnEnterState = true;

    public override void OnEnter(Animator animator, AnimatorStateInfo state, int layer)
    {
        if (BroadcastOnEnterState)
            CutsceneControllerExitState.Broadcast();
    }

    public override void OnExit(Animator animator, AnimatorStateInfo state, int layer)
    {
        if (!BroadcastOnEnterState && animator.IsTelling())
            CutsceneControllerExitState.Broadcast();
    }
}

/// <summary>Leads into a sequence, which takes no taps before it is left.</summary>
public sealed class SequenceEntry : StateBehaviour
{
    public static readonly EventKey SequenceEnteredEvent = new("SequenceEntry.OnStateEntered");
    public static readonly EventKey SequenceEnteredExitEvent = new("SequenceEntry.OnStateExit");

    public override void OnEnter(Animator animator, AnimatorStateInfo state, int layer) => SequenceEnteredEvent.Broadcast();

    public override void OnExit(Animator animator, AnimatorStateInfo state, int layer) => SequenceEnteredExitEvent.Broadcast();
}

public sealed class SequenceTerminator : StateBehaviour
{
    public static readonly EventKey SequenceTerminatorStateEnter = new("SequenceTerminator.OnStateEnter");

    public override void OnEnter(Animator animator, AnimatorStateInfo state, int layer) => SequenceTerminatorStateEnter.Broadcast();
}

/// <summary>Marks the state in which a story begins.</summary>
public sealed class CutsceneControllerEntry : StateBehaviour;

/// <summary>Marks the state that chooses the sequence.</summary>
public sealed class CutsceneSequenceController : StateBehaviour;

/// <summary>Marks the last state of a sequence.</summary>
public sealed class SequenceExit : StateBehaviour;

/// <summary>Marks a state before which authors want to stop and look.</summary>
public sealed class PauseOnEnterState : StateBehaviour;

/// <summary>Marks a state after which authors want to stop and look.</summary>
public sealed class PauseOnExitState : StateBehaviour;

public static class CutsceneStates
{
    /// <summary>False while states are left only because the scene is put away: the story has not moved on then.</summary>
    public static bool IsTelling(this Animator animator) => animator.SceneObject.ActiveInHierarchy;
}
