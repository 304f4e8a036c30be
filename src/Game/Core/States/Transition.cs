using Game;

namespace SharedCore.FiniteStateMachine;

/// <summary>What happens around a change of state: a curtain that falls before and rises after it.</summary>
public abstract class Transition : RuntimeScriptableObject
{
    public virtual void Init() { }

    public abstract List<Task> Begin(State to, State? from);

    public abstract List<Task> End(State to, State? from);
}
