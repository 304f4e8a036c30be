using System.Collections.Generic;
using Net.Vandrel.Pelican2.Liveops;
using Rpc.Marshaller;

namespace Studio.Config;

/// <summary>
/// Small programs that follow one player over days. Each is built into the game, and also served, so that it can be replaced.
/// </summary>
internal sealed class Flows : IPublication
{
    public string Ending => ".flow";

    public void Publish(IReadOnlyList<Source> sources, PublicationContext context)
    {
        var output = context.ConfigOutput;
        var flows = Sheet.Of(sources, "sticky", "stepsPerFrame", "variables", "step").ConvertAll(sheet => new FlowText(sheet, context).Read());
        foreach (var flow in flows)
            output.AddBundle("flows", flow.Id, flow.Version, flow);
        output.Serve("flows/promoted.json", new FlowsRemote(flows.ConvertAll(flow => new FlowPromoted(flow.Name, flow.UpdatedAt, [], (ushort)flow.Version, flow.Id))));
        output.BuildIn("Config/Flows", flows.ConvertAll(flow => new { flow.Id, flow.Version, Content = new JsonNetMarshaller().Marshal(flow), flow.Sticky }));
    }
}
