using static Game.DirectNavigationEventMonitor;

namespace Game;

public sealed record DirectNavigationEventArgs(NavigationOrigin Origin, NavigationDestination Destination) : AnalyticsEventArgs;

/// <summary>A feature sends the player to a screen of the bottom bar.</summary>
public sealed class DirectNavigationEventMonitor() : GlimmerholdEventMonitor<DirectNavigationEventArgs>(127, "navigation")
{
    public enum NavigationOrigin
    {
        Collections = 1,
    }

    public enum NavigationDestination
    {
        MainMap = 1,
        Shop,
        Collections,
        TalesHub,
        Social,
    }

    protected override void Describe() => ActionType = EventActionType.Start;
}
