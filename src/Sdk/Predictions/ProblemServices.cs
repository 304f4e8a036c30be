using System;
using System.Collections.Generic;
using Net.Vandrel.Services.Nevrin;
using Vandrel.KZ.Bundles.Flow;
using Vandrel.KZ.Bundles.Segments;
using Vandrel.KZ.General.Traits;

namespace Vandrel.KZ.Nevrin;

/// <summary>All that a running problem can reach.</summary>
public sealed record ProblemServices(
    IFlowsController Flows,
    ITraitsGetterSetter Traits,
    ISegmentsController Segments,
    INevrinPredictor Predictor,
    INevrinLearner Learner,
    INevrinTreeUpdater TreeUpdater,
    INevrinDebugPredictSender DebugSender);

/// <summary>Overrides the configuration with a problem's predicted values, and removes them again.</summary>
public interface INevrinTreeUpdater
{
    void AddOrUpdateTree(Guid problemId, DateTime updatedAt, List<PredictOutput> outputs);

    void RemoveProblemTree(Guid id);
}

/// <summary>Reports a prediction to the analysts, where its flow asks for that.</summary>
public interface INevrinDebugPredictSender
{
    void SendPredict(Guid problemId, long problemVersion, long flowId, long flowVersion, string inputOutputJson);
}
