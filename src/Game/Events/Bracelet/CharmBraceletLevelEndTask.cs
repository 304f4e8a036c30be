namespace Game;

/// <summary>Shows the charms that a won level has brought the bracelet.</summary>
public sealed class CharmBraceletLevelEndTask : ToastLevelEndTask
{
    protected override bool HasSomethingToShow() =>
        SessionAssistant.CurrentBraceletCharmType != CollectionType.NONE && SessionAssistant.TemporaryCharmCollectionCount > 0
        && ChallengeEventAssistant.IsEventActive(LimitedTimeEventAssistant.EventType.CharmBracelet);
}
