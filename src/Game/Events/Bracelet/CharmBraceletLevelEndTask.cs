namespace Game;

/// <summary>Shows the charms that a won level has brought the bracelet.</summary>
public sealed class CharmBraceletLevelEndTask : ToastLevelEndTask
{
    protected override bool HasSomethingToShow() =>
        ChallengeEventAssistant.GetEvent(LimitedTimeEventAssistant.EventType.CharmBracelet) is { } bracelet && bracelet.IsScheduled();
}
