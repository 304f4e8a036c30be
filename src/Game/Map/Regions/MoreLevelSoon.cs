namespace Game;

/// <summary>For the close button of a panel that promises more levels. Nothing follows from closing it.</summary>
public sealed class MoreLevelSoon : Component
{
    [Operation]
    public void OnCloseMoreLevelsSoon()
    {
    }
}
