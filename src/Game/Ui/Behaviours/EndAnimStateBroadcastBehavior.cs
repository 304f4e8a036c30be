namespace Game;

/// <summary>Broadcasts an event when the state is left, for code that waits for the end of its animation.</summary>
public sealed class EndAnimStateBroadcastBehavior : StateBehaviour
{
    public static readonly EventKey OnExitAnimStateBroadcastString = new("AnimFinished");

    public override void OnExit(Animator animator, AnimatorStateInfo state, int layer) => OnExitAnimStateBroadcastString.Broadcast();
}
