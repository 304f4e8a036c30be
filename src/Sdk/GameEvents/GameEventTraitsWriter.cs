using System.Collections.Generic;
using System.Linq;
using Newtonsoft.Json;
using Vandrel.KZ.General.Traits;

namespace Vandrel.KZ.Bundles.GameEvents;

/// <summary>Writes into traits which events the player is in and has been in. Formulas and the server read them there.</summary>
internal sealed class GameEventTraitsWriter(TraitsController traitsController)
{
    private const int MAX_PAST_DUE_GAME_EVENTS_IN_TRAIT = 50;

    public void WriteTraits(IEnumerable<SerializedGameEventData> records)
    {
        var joined = records.Where(record => record.TakesPart).OrderByDescending(record => record.ParticipationStartTime).ToList();
        traitsController.SetStringTrait("$Engagement.PastEvents", BuildGameEventsString(joined), UpdateTraitType.OverrideIfExists);
        traitsController.SetStringTrait("$Engagement.CurrentEvents", BuildGameEventsString(joined.Where(record => !record.Finished)), UpdateTraitType.OverrideIfExists);
    }

    private static string BuildGameEventsString(IEnumerable<SerializedGameEventData> records) =>
        JsonConvert.SerializeObject(records.Take(MAX_PAST_DUE_GAME_EVENTS_IN_TRAIT).Select(record => $"{record.GameEventId}"));
}
