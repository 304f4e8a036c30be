using System;
using System.Collections.Generic;
using System.Diagnostics.CodeAnalysis;
using Net.Vandrel.Pelican2.Liveops;
using Vandrel.KZ.General;
using Vandrel.KZ.Mediator.Flow;

namespace Vandrel.KZ.Bundles.Flow;

/// <summary>The flows on this device, for the rest of the SDK.</summary>
public interface IFlowsController
{
    event Action<IRuntimeFlow>? OnFlowAdded;

    /// <summary>Also comes when a new version takes its place.</summary>
    event Action<long>? OnFlowRemoved;

    bool TryGetIRuntimeFlowById(long flowId, [NotNullWhen(true)] out IRuntimeFlow? flow);
}

/// <summary>One of them. It has variables only while it is active, and may end inside any call that changes one.</summary>
public interface IRuntimeFlow
{
    event Action? OnBeforeStart;

    /// <summary>With the variables as they were in the end. The machine is gone by then.</summary>
    event Action<FlowTerminationArgs, FlowStateData>? OnTerminated;

    event Action<FlowNodeBase>? OnNodeTransitedTo;

    event Action<string, IGenericVariable>? OnVariableChanged;

    long Id { get; }

    uint Version { get; }

    FlowStateEnum StateEnum { get; }

    bool SetFlowVariable(string name, IGenericVariable value);

    bool TryGetVariable(string entry, [NotNullWhen(true)] out IGenericVariable? variable);

    void AddVariablesOverrider(IFlowVariablesOverrider overrider);

    void RemoveVariablesOverrider(IFlowVariablesOverrider overrider);
}

/// <summary>Answers for variables of a flow in place of their own values. The first one added wins.</summary>
public interface IFlowVariablesOverrider
{
    bool TryGetVariable(string entry, [NotNullWhen(true)] out IGenericVariable? variable);

    IEnumerable<KeyValuePair<string, IGenericVariable>> GetVariables();
}
