using System;
using System.Collections.Generic;
using System.Linq;
using Net.Vandrel.Pelican.Common;

namespace Studio.Config;

/// <summary>Each set of rewards has a goal in the flow that counts for the challenge, or nobody would ever win it.</summary>
internal static class Challenges
{
    private const string Flow = ".flow";

    public static void Check(NodeText config, IReadOnlyList<Source> flows)
    {
        foreach (var path in config.Paths.Where(path => path.EndsWith(Flow, StringComparison.Ordinal)))
        {
            if (config.NamesIn(path[..^Flow.Length] + ".reward_sets") is not { } rewards || config.Find(path) is not NodeVar.nfl { Value.Val.Id: var id })
                continue;
            var flow = flows.Select(source => source.Lines).First(lines => lines.Exists(line => line.Name == "id" && Sheet.Number<long>(line) == id));
            var variables = flow.Where(line => line.Name == "variables").SelectMany(line => line.Below).Select(line => line.Name).ToHashSet();
            var needed = Enumerable.Range(1, rewards.Count).SelectMany(goal => new[] { $"Challenge_Goal{goal}", $"Challenge_Reward_Status{goal}" });
            if (needed.FirstOrDefault(variable => !variables.Contains(variable)) is { } missing)
                throw config.Fault(path, $"flow {id} has no variable {missing}, which one of the rewards here waits for");

            // It counts from the moment in which the game begins the challenge, and until the player has won it.
            if (!flow.Exists(line => line is { Name: "when", Value: "false" }) || !flow.Exists(line => line is { Name: "sticky", Value: "yes" }))
                throw flow[0].Fault("the flow of a challenge has \"when false\" and \"sticky yes\"");
        }
    }
}
