using Game;

namespace SharedCore.FiniteStateMachine;

/// <summary>A state of a machine, with the transitions that leave it.</summary>
public class FsmStateInfo
{
    public State State;

    [Content]
    private List<TransitionData> _transitionTo = [];

    private NiceDictionary<State, Transition?>? _convertedTransitionStates;

    private NiceDictionary<State, Transition?> TransitionTo
    {
        get
        {
            if (_convertedTransitionStates != null)
                return _convertedTransitionStates;
            _convertedTransitionStates = [];
            foreach (var entry in _transitionTo)
                _convertedTransitionStates[entry.To] = entry.Transition;
            return _convertedTransitionStates;
        }
    }

    public bool HasTransitionToState(State state) => TransitionTo.ContainsKey(state);

    public Transition? GetTransitionToState(State state) => TransitionTo.GetValueOrDefault(state);
}

public class TransitionData
{
    public State To;
    public Transition? Transition;
}
