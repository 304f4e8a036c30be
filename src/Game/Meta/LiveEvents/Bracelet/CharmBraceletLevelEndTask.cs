namespace Game;

/// <summary>Gives the bracelet the charms of a won level. Being asked does that.</summary>
public sealed class CharmBraceletLevelEndTask : ToastLevelEndTask
{
    protected override bool HasSomethingToShow()
    {
        if (SessionAssistant.CurrentBraceletCharmType == CollectionType.NONE || !ChallengeEventAssistant.AddCharmsToBracelet(SessionAssistant.TemporaryCharmCollectionCount))
            return false;
        ApiManager.Instance.SaveLocal();
        return true;
    }
}
