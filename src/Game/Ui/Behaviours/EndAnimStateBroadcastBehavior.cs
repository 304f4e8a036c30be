namespace Game;

/// <summary>Tells those who wait for an animation that its state has been left.</summary>
public sealed class EndAnimStateBroadcastBehavior : StateBehaviour
{
    public static readonly EventKey OnExitAnimStateBroadcastString = new("AnimFinished");

    public override void OnExit(Animator animator, AnimatorStateInfo state, int layer) => OnExitAnimStateBroadcastString.Broadcast();
}
