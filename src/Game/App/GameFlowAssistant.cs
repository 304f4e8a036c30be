using System;
using Engine;
using SharedCore;
using SharedCore.FiniteStateMachine;

namespace Game;

/// <summary>Leads from screen to screen.</summary>
public partial class GameFlowAssistant : Component
{
    public static readonly EventKey<State, Action<bool>?> OnStateChangeRequested = new("GameFlowAssistant.OnStateChangeRequested");

    /// <summary>Asks for another screen.</summary>
    /// <param name="callbackResult">Hears whether the way there was completed; nothing when it is refused.</param>
    public static void RequestStateChange(State to, Action<bool>? callbackResult = null) =>
        OnStateChangeRequested.Broadcast(to, callbackResult);
}
