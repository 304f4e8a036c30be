using System.Collections.Generic;
using Engine;

namespace Game;

/// <summary>Gives the bracelet the charms of a won level. Being asked does that, so it is asked once.</summary>
public sealed class CharmBraceletLevelEndTask : ILevelEndTask
{
    public override bool IsNeedToRunTask()
    {
        if (SessionAssistant.CurrentBraceletCharmType == CollectionType.NONE || !ChallengeEventAssistant.AddCharmsToBracelet(SessionAssistant.TemporaryCharmCollectionCount))
            return false;
        ApiManager.Instance.SaveLocal();
        return true;
    }

    /// <summary>The map shows them, as they fly to the bracelet.</summary>
    public override IEnumerator<Wait> Run()
    {
        yield break;
    }
}
