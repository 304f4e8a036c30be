using SharedCore.FiniteStateMachine;

namespace Game;

/// <summary>The common base of the game's screens: their routines run on the root of the game.</summary>
public abstract class CoroutineConcreteState : CoroutineState
{
    protected override Component _coroutineOwner => Glimmerhold.Instance;
}
