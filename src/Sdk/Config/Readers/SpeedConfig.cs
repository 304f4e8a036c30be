using System;
using System.Collections.Generic;
using Newtonsoft.Json;
using Vandrel.KZ.Bundles.Variables;

namespace Vandrel.KZ.Bundles;

/// <summary>A configuration file, read straight into the nodes that a tree installs.</summary>
[JsonConverter(typeof(SpeedConfigJsonNetConverter))]
public class SpeedConfig(
    DateTime updatedAt, uint version, RuntimeConfigGroup root, Dictionary<string, RuntimeConfigNode> configNodes, List<RuntimeMutation> mutations)
{
    public DateTime UpdatedAt { get; } = updatedAt;

    public uint Version { get; } = version;

    /// <summary>Every value and group but the root, by full path; a group comes after all that it holds.</summary>
    public Dictionary<string, RuntimeConfigNode> ConfigNodes { get; } = configNodes;

    public RuntimeConfigGroup Root { get; } = root;

    public List<RuntimeMutation> Mutations { get; } = mutations;

    /// <summary>Sets the tree from which every group reads its values.</summary>
    public void SetConfigVariablesAndBinariesProvider(IConfigVariablesAndBinariesProvider provider)
    {
        Root.SetVariablesProvider(provider);
        foreach (var node in ConfigNodes.Values)
            (node as RuntimeConfigGroup)?.SetVariablesProvider(provider);
    }
}

/// <summary>The configuration of one game event.</summary>
[JsonConverter(typeof(SpeedGameEventJsonNetConverter))]
public sealed class SpeedGameEvent(
    long id, DateTime updatedAt, uint version, RuntimeConfigGroup root, Dictionary<string, RuntimeConfigNode> configNodes, List<RuntimeMutation> mutations)
    : SpeedConfig(updatedAt, version, root, configNodes, mutations)
{
    public long Id { get; } = id;
}
