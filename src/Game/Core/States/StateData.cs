using System;
using Engine;
using Game;

namespace SharedCore.FiniteStateMachine;

/// <summary>What other code knows of a state: its identity and the event by which it is asked for.</summary>
public class StateData : DataAsset
{
    public string Message = "";

    [Content]
    private string _uniqueId = "";

    private Guid _uniqueIdToGuid;

    public Guid UniqueId
    {
        get
        {
            if (_uniqueIdToGuid == Guid.Empty)
                _uniqueIdToGuid = Guid.Parse(_uniqueId);
            return _uniqueIdToGuid;
        }
    }
}

public static class StateDataExtensions
{
    public static bool UniqueIdEquals(this StateData a, StateData b) => a.UniqueId == b.UniqueId;
}
