using Vandrel.KZ.Bundles.Config;
using Vandrel.KZ.Bundles.Experiments;

namespace Vandrel.KZ.Mediator.Monitoring;

/// <summary>An experiment, and the player's place in it.</summary>
public sealed record ExperimentInfo(
    long Id,
    string Name,
    ParticipationEnum Participation,
    IReadOnlyList<ExperimentVariantInfo> Variants,
    IReadOnlyList<ExperimentSegmentInfo> Segments,
    ushort CurrentVariantId,
    string? CurrentSegmentId)
{
    internal static ExperimentInfo Of(RuntimeExperimentInstance instance)
    {
        var (record, experiment) = instance;
        return Of(experiment) with
        {
            Participation = record.Participation,
            CurrentVariantId = record.TakesPart ? record.VariantId : (ushort)0,
            CurrentSegmentId = record.TakesPart ? record.SegmentId : null,
        };
    }

    internal static ExperimentInfo Of(Net.Vandrel.Pelican2.Analytics.Experiment experiment) => new(
        experiment.Id,
        experiment.General.Name,
        ParticipationEnum.NotDefined,
        experiment.Variants.ConvertAll(variant => new ExperimentVariantInfo(variant.Id, variant.Name)),
        experiment.General.Segments.ConvertAll(segment => new ExperimentSegmentInfo(segment.Id, segment.Name)),
        0,
        null);
}

public sealed record ExperimentVariantInfo(ushort Id, string Name);

public sealed record ExperimentSegmentInfo(string Id, string Name);
