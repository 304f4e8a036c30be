using System;
using System.Collections.Generic;
using System.Diagnostics.CodeAnalysis;
using Net.Vandrel.Services.Nevrin;
using Vandrel.KZ.Bundles.Variables;
using Vandrel.KZ.Mediator.Analytics;

namespace Vandrel.KZ.Nevrin;

public sealed partial class NevrinController : INevrinTree, INevrinTreeUpdater, INevrinDebugPredictSender
{
    private readonly NevrinProblemsTree nevrinProblemsTree = new();

    public event Action? OnVariablesChanged;

    public event Action<DebugAnalyticsEventInfo>? OnSendDebugRequired;

    public bool TryGetNode(string fullPath, [NotNullWhen(true)] out RuntimeConfigNode? node) => nevrinProblemsTree.TryGetNode(fullPath, out node);

    public void AddOrUpdateTree(Guid problemId, DateTime updatedAt, List<PredictOutput> outputs)
    {
        nevrinProblemsTree.AddOrUpdate(problemId, updatedAt, outputs);
        OnVariablesChanged?.Invoke();
    }

    public void RemoveProblemTree(Guid id)
    {
        if (nevrinProblemsTree.Remove(id))
            OnVariablesChanged?.Invoke();
    }

    public void SendPredict(Guid problemId, long problemVersion, long flowId, long flowVersion, string inputOutputJson) =>
        OnSendDebugRequired?.Invoke(new DebugAnalyticsEventInfo(
            "NevrinPredict",
            $"\"problemId\":{problemId},\"problemVersion\":{problemVersion},\"flowId\":{flowId},\"flowVersion\":{flowVersion}",
            inputOutputJson));
}
