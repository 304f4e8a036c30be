namespace Game;

/// <summary>Shows how many charms a won level has added to the bracelet.</summary>
public sealed class CharmBraceletLevelEndTask : ToastLevelEndTask
{
    protected override bool HasSomethingToShow() =>
        ChallengeEventAssistant.GetEvent(LimitedTimeEventAssistant.EventType.CharmBracelet) is { } bracelet && bracelet.IsScheduled();
}
