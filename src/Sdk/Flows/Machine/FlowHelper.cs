using System.Collections.Generic;
using System.Linq;
using Net.Vandrel.Pelican2.Liveops;
using Vandrel.KZ.Bundles.Evaluator;
using Vandrel.KZ.Bundles.Flow;
using Vandrel.KZ.Mediator.Pool;

namespace Vandrel.KZ.Mediator.Flow;

/// <summary>Has the object pool that all machines share, and lists the events, traits and variables that a flow uses.</summary>
public static class FlowHelper
{
    public static ObjectsPool Pool { get; } = new(5);

    public static HashSet<long> GetAllUsedEvents(ClientFlow flowModel) =>
        [.. flowModel.Nodes.Values.OfType<FlowNode.FilterEvent>().SelectMany(node => node.Value.Events).Select(filter => (long)filter.EventID)];

    /// <summary>The traits and variables that the flow's formulas read and its transform nodes write.</summary>
    public static HashSet<string> GetAllExpressionMembers(ClientFlow flowModel)
    {
        HashSet<string> members =
            [.. flowModel.Nodes.Values.OfType<FlowNode.ActionTransform>().SelectMany(node => node.Value.Transformations).Select(action => action.Variable)];
        foreach (var formula in flowModel.Formulas.Values)
            ExpressionsHelper.GetExpressionTraits(formula, members, out _, out _);
        return members;
    }
}
