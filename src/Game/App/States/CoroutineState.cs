using Game;

namespace SharedCore.FiniteStateMachine;

/// <summary>A state whose ways in and out are routines.</summary>
public abstract class CoroutineState : State
{
    protected virtual Component _coroutineOwner => MonoSingleton<Glimmerhold>.Instance;

    protected virtual IEnumerator<Wait> EnterStateCoroutine(State? from)
    {
        yield return Wait.Frame;
    }

    protected virtual IEnumerator<Wait> ExitStateCoroutine(State to)
    {
        yield return Wait.Frame;
    }

    protected virtual IEnumerator<Wait> ReenterCoroutine()
    {
        yield break;
    }

    protected virtual IEnumerator<Wait> RecoveryExitCoroutine(State to)
    {
        GameFlowAssistant.RequestStateChange(to);
        yield return Wait.Frame;
    }

    protected sealed override List<Task> DoEnterState(State? from) => Run("Enter", EnterStateCoroutine(from));

    protected sealed override List<Task> DoExitState(State to) => Run("Exit", ExitStateCoroutine(to));

    protected sealed override List<Task> DoRecoveryExitState(State to) => Run("RecoveryExit", RecoveryExitCoroutine(to));

    protected sealed override List<Task> DoReenter() => Run("Reenter", ReenterCoroutine());

    private List<Task> Run(string step, IEnumerator<Wait> routine) =>
        [new Task($"{Name}.{step}", new CoroutineTaskAdapter(_coroutineOwner, routine))];
}

/// <summary>A transition whose two halves are routines.</summary>
public abstract class CoroutineTransition : Transition
{
    protected abstract Component _coroutineOwner { get; }

    public sealed override List<Task> Begin(State to, State? from) => Run("Begin", BeginCoroutine(to, from));

    public sealed override List<Task> End(State to, State? from) => Run("End", EndCoroutine(to, from));

    protected abstract IEnumerator<Wait> BeginCoroutine(State to, State? from);

    protected abstract IEnumerator<Wait> EndCoroutine(State to, State? from);

    private List<Task> Run(string step, IEnumerator<Wait> routine) =>
        [new Task($"{Name}.{step}", new CoroutineTaskAdapter(_coroutineOwner, routine))];
}
