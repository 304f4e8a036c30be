using System;
using System.Collections.Generic;
using Engine;
using Net.Vandrel.Pelican.Common;
using Vandrel.KZ.Bundles.Evaluator;
using Vandrel.KZ.General;
using Vandrel.KZ.Tools;

namespace Vandrel.KZ.Mediator.Flow;

/// <summary>
/// Listens to all that a formula reads, except what <c>GetItemBalance</c> and its like tell; if it calls <c>Now</c>, it looks now
/// and then instead. Never pooled: an event that is being raised still calls those who have left meanwhile, and by then the node
/// may wait for something else.
/// </summary>
internal sealed class FormulaWatch : IDisposable
{
    private readonly FlowMachine flow;
    private readonly HashSet<string> members = [];
    private readonly IEnumerator<Wait>? polling;
    private Node? node;

    public FormulaWatch(FlowMachine flow, Formula formula, Node node)
    {
        (this.flow, this.node) = (flow, node);
        if (!ExpressionsHelper.CachingResultIsPossible(formula))
        {
            GlobalRoutineRunner.StartGlobalRoutine(polling = Poll());
            return;
        }

        ExpressionsHelper.GetExpressionTraits(formula, members, out var segmentsAreUsed, out var configVariablesAreUsed);
        flow.OnTraitsChanged += OnMemberChanged;
        flow.State.OnVariableChanged += OnVariableChanged;
        if (segmentsAreUsed && flow.SegmentsVariablesContainer is { } segments)
            segments.VariableChanged += LookAgain;
        if (configVariablesAreUsed)
            flow.ConfigStorage.OnVariablesChanged += LookAgain;

        // Which traits a segment reads is its own business, so each of them may be the one.
        if (segmentsAreUsed)
            flow.OnTraitsChanged += OnAnyTraitChanged;
    }

    public void Dispose()
    {
        node = null;
        if (polling != null)
            GlobalRoutineRunner.StopGlobalRoutine(polling);
        flow.OnTraitsChanged -= OnMemberChanged;
        flow.OnTraitsChanged -= OnAnyTraitChanged;
        flow.State.OnVariableChanged -= OnVariableChanged;
        flow.SegmentsVariablesContainer?.VariableChanged -= LookAgain;
        flow.ConfigStorage.OnVariablesChanged -= LookAgain;
    }

    private void LookAgain() => node?.ForceExecute();

    private void OnAnyTraitChanged(string trait) => LookAgain();

    private void OnVariableChanged(string name, IGenericVariable value) => OnMemberChanged($"{FlowMachineState.FLOW_VARIABLE_PREFIX}.{name}");

    private void OnMemberChanged(string member)
    {
        if (members.Contains(member))
            LookAgain();
    }

    private IEnumerator<Wait> Poll()
    {
        while (node != null)
        {
            yield return Wait.Seconds(flow.FormulaWaitTime);
            LookAgain();
        }
    }
}
