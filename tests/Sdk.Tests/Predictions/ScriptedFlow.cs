using System;
using System.Collections.Generic;
using System.Diagnostics.CodeAnalysis;
using System.Linq;
using Net.Vandrel.Pelican2.Liveops;
using Vandrel.KZ.Bundles.Flow;
using Vandrel.KZ.General;
using Vandrel.KZ.Mediator.Flow;

namespace Sdk.Tests.Predictions;

/// <summary>The only flow of a device, controlled by the test. It survives a restart, and fails the test if it is used after its end.</summary>
internal sealed class ScriptedFlow : IRuntimeFlow, IFlowsController
{
    private readonly Dictionary<string, IGenericVariable> variables = [];
    private readonly List<IFlowVariablesOverrider> overriders = [];
    private bool exists = true;

    public ScriptedFlow() => Begin();

    public event Action? OnBeforeStart;

    public event Action<FlowTerminationArgs, FlowStateData>? OnTerminated;

    public event Action<FlowNodeBase>? OnNodeTransitedTo { add { } remove { } }

    public event Action<string, IGenericVariable>? OnVariableChanged;

    public event Action<IRuntimeFlow>? OnFlowAdded;

    public event Action<long>? OnFlowRemoved;

    public long Id => 77;

    public uint Version { get; set; } = 5;

    public FlowStateEnum StateEnum { get; private set; }

    public int Listeners => overriders.Count + new Delegate?[] { OnBeforeStart, OnTerminated, OnVariableChanged }.Sum(it => it?.GetInvocationList().Length ?? 0);

    /// <summary>Called with "name=value" whenever a variable has changed.</summary>
    public Action<string>? Reaction { get; set; }

    public string this[string name] => TryGetVariable(name, out var variable) ? variable.ToString()! : "";

    public void Begin()
    {
        foreach (var name in (string[])["predict", "active", "failure", "learn", "prelearn", "preclear", "debug"])
            variables[name] = new BoolVariable(false);
        (variables["score"], variables["tier"]) = (new Float64Variable(0.75), new Int64Variable(0));
        StateEnum = FlowStateEnum.Active;
        OnBeforeStart?.Invoke();
    }

    public void End()
    {
        StateEnum = FlowStateEnum.NotActive;
        overriders.Clear();
        OnTerminated?.Invoke(default, null!);
    }

    public void SetExists(bool now)
    {
        exists = now;
        if (exists)
            OnFlowAdded?.Invoke(this);
        else
            OnFlowRemoved?.Invoke(Id);
    }

    public void RemoveListeners()
    {
        (OnBeforeStart, OnTerminated, OnVariableChanged, OnFlowAdded, OnFlowRemoved) = (null, null, null, null, null);
        overriders.Clear();
    }

    public void Switch(string name, bool value = true) => SetFlowVariable(name, new BoolVariable(value));

    public bool TryGetIRuntimeFlowById(long flowId, [NotNullWhen(true)] out IRuntimeFlow? flow) => (flow = exists && flowId == Id ? this : null) != null;

    public bool SetFlowVariable(string name, IGenericVariable value)
    {
        Assert.Equal(FlowStateEnum.Active, StateEnum);
        variables[name] = value;
        RaiseChange(name, value);
        return true;
    }

    public bool TryGetVariable(string entry, [NotNullWhen(true)] out IGenericVariable? variable)
    {
        Assert.Equal(FlowStateEnum.Active, StateEnum);
        variable = null;
        return overriders is [var first, ..] && first.TryGetVariable(entry, out variable) || variables.TryGetValue(entry, out variable);
    }

    public void AddVariablesOverrider(IFlowVariablesOverrider overrider)
    {
        Assert.Equal(FlowStateEnum.Active, StateEnum);
        overriders.Add(overrider);
        foreach (var (name, value) in overrider.GetVariables())
            RaiseChange(name, value);
    }

    public void RemoveVariablesOverrider(IFlowVariablesOverrider overrider)
    {
        Assert.Equal(FlowStateEnum.Active, StateEnum);
        overriders.Remove(overrider);
    }

    private void RaiseChange(string name, IGenericVariable value)
    {
        OnVariableChanged?.Invoke(name, value);
        Reaction?.Invoke($"{name}={value}");
    }
}
