namespace Game;

/// <summary>What the player did. Analysts know the numbers.</summary>
public enum EventActionType
{
    Unknown,
    Start,
    End,
    Refill,
    Buy,
    Consume,
    Collect,
    Request,
    Login,
    View,
    InfoReceive,
}
