using Game;

namespace SharedCore.FiniteStateMachine;

/// <summary>The tasks before and after a change of state, such as showing and hiding a loading screen.</summary>
public abstract class Transition : RuntimeScriptableObject
{
    public virtual void Init() { }

    public abstract List<Task> Begin(State to, State? from);

    public abstract List<Task> End(State to, State? from);
}
