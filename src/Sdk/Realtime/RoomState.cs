namespace Vandrel.KZ.Mediator.Dashwire;

public enum RoomState
{
    Connecting = 1,
    Connected,
    Stopping,

    /// <summary>Also before the first connection. The room can be entered, again if need be.</summary>
    Stopped,
}
