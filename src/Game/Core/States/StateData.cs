namespace SharedCore.FiniteStateMachine;

/// <summary>What other code knows of a state: its identity, and the event that requests it.</summary>
public class StateData : DataAsset
{
    public string Message = "";

    public Guid UniqueId => Id;
}

public static class StateDataExtensions
{
    public static bool UniqueIdEquals(this StateData a, StateData b) => a.UniqueId == b.UniqueId;
}
