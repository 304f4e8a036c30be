using System.Collections.Generic;
using System.Linq;
using Vandrel.KZ;
using Vandrel.KZ.Mediator.Analytics;
using Vandrel.KZ.Mediator.LocalEvents;

namespace Sdk.Tests.Rules;

/// <summary>Flows with one variable, n, and a list of all events that they raise.</summary>
public abstract class FlowTest : RulesTest
{
    protected List<string> Diary { get; } = [];

    protected static KZFlow Flow(long id = 1) => KZFlows.GetAvailableFlows().Single(flow => flow.Id == id);

    protected static KZInt64FlowVariable N(KZFlow flow) => (KZInt64FlowVariable)flow.Variables["n"];

    protected static void EndLevel(long stars)
    {
        AnalyticsCustomVariables fields = new();
        fields.AddInt64Variable("stars", stars, "stars");
        ApiLocalEventsHelper.InternalSubmitEvent(LevelEnded, fields);
    }

    protected void WriteFlow(string steps, long id = 1, int version = 1) => Write($"{id}.flow", $"id {id}\nversion {version}\nname Flow {id}\nvariables\n  n 0\n{steps}");

    protected KZFlow Watch(long id = 1)
    {
        var flow = Flow(id);
        flow.OnNodeTransitedTo += node => Diary.Add($"{node.Name}");
        flow.OnTerminated += Note;
        return flow;
    }

    protected void Note(TerminationArgs end) => Diary.Add($"{end.Reason} {(end.Variables.GetValueOrDefault("n") as KZInt64FlowVariable)?.Value}");
}
