using System.Collections.Generic;
using System.Linq;
using Newtonsoft.Json;
using Vandrel.KZ.General.Traits;

namespace Vandrel.KZ.Bundles.Experiments;

/// <summary>Writes into traits which variants the player has and has had. Formulas and the server read them there.</summary>
internal sealed class ExperimentTraitsWriter(TraitsController traitsController)
{
    private const int MAX_PAST_DUE_TRAITS = 50;

    public void Write(IEnumerable<SerializedExperimentData> all, IEnumerable<SerializedExperimentData> loaded)
    {
        Write("$Engagement.PastExperiments", all.Where(record => record.TakesPart).OrderByDescending(record => record.ParticipationStartTime).Take(MAX_PAST_DUE_TRAITS));
        Write("$Engagement.CurrentExperiments", loaded.Where(record => record.TakesPart).OrderByDescending(record => record.ExperimentId));
    }

    private static string Variant(SerializedExperimentData record) =>
        string.IsNullOrWhiteSpace(record.SegmentId) ? $"{record.VariantId}" : $"{record.VariantId}:{record.SegmentId}";

    private void Write(string trait, IEnumerable<SerializedExperimentData> records) =>
        traitsController.SetStringTrait(trait, JsonConvert.SerializeObject(records.ToDictionary(record => record.ExperimentId, Variant)), UpdateTraitType.OverrideIfExists);
}
