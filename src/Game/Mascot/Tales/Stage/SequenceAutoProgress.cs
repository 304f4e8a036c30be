namespace Game;

/// <summary>With the end of its state the story has gone on to another task by itself.</summary>
public sealed class SequenceAutoProgress : StateBehaviour
{
    /// <summary>Brings by how many groups, and by how many tasks.</summary>
    public static readonly EventKey<int, int> SequenceAutoProgressEvent = new("TalesManager.SequenceAutoProgress");

    public int IncrementTaskGroup = 1;
    public int IncrementTaskId = 1;

    public override void OnExit(Animator animator, AnimatorStateInfo state, int layer)
    {
        if (animator.IsTelling())
            SequenceAutoProgressEvent.Broadcast(IncrementTaskGroup, IncrementTaskId);
    }
}
