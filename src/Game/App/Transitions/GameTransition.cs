using SharedCore.FiniteStateMachine;

namespace Game;

/// <summary>
/// What all ways between the game's screens share. A step that fails does not stop the others, so the second half always runs:
/// whatever the first has put up or taken, the second gives back before anything else.
/// </summary>
public abstract class GameTransition : CoroutineTransition
{
    protected override Component _coroutineOwner => Glimmerhold.Instance;

    protected static Wait Settle => Wait.For(UIAssistant.WaitWhileAnyTweenOrAnimations());

    /// <summary>Gives what was just asked for a frame to begin.</summary>
    protected static Wait SettleAfterFrame => Wait.For(UIAssistant.WaitWhileAnyTweenOrAnimations(waitFrameBefore: true));
}

/// <summary>Nothing is to be seen of the change.</summary>
public class EmptyScreenTransition : GameTransition
{
    protected override IEnumerator<Wait> BeginCoroutine(State to, State? from)
    {
        yield return Wait.Frame;
    }

    protected override IEnumerator<Wait> EndCoroutine(State to, State? from)
    {
        yield return Wait.Frame;
    }
}

/// <summary>The same, into a map whose levels count for something else.</summary>
public class EmptyScreenTransitionProgressionSet : EmptyScreenTransition
{
    public ProgressionType TransitionTo = ProgressionType.MainMap;

    protected override IEnumerator<Wait> EndCoroutine(State to, State? from)
    {
        Level.CurrentProgressionType = TransitionTo;
        yield return Wait.Frame;
    }
}
