using System.Collections.Generic;
using Vandrel.KZ.Bundles.GameEvents;

namespace Vandrel.KZ;

/// <summary>A game event that is still to come, or going on.</summary>
public sealed class KZGameEvent(RuntimeGameEventInstance gameEvent) : KZBaseGameEvent(gameEvent)
{
    /// <summary>Ends the event early for this player.</summary>
    public void Finish() => Controller.FinishGameEvent(Id);

    public void FinishAndRemove()
    {
        Finish();
        Controller.RemoveFinishedGameEvent(Id);
    }

    public List<GameEventNotAvailabilityReason> GetNotAvailabilityReasons() => Controller.GetNotAvailabilityReasons(Id);
}

/// <summary>A game event that is over. It can be read until the game removes it, after handing out the rewards.</summary>
public sealed class KZPastDueGameEvent(RuntimeGameEventInstance gameEvent) : KZBaseGameEvent(gameEvent)
{
    public void Remove() => Controller.RemoveFinishedGameEvent(Id);
}
