using System;
using Vandrel.KZ.General;

namespace Vandrel.KZ;

/// <summary>The game's view of a flow's variable. Reading returns the current value. Without a setter, writing has no effect.</summary>
public abstract class KZAbstractFlowVariable(Func<IGenericVariable?> getVariable, Action<IGenericVariable>? setVariable)
{
    private Func<IGenericVariable?> getVariable = getVariable;

    public void SetVariableGetter(Func<IGenericVariable?> getVariable) => this.getVariable = getVariable;

    protected T? Read<T>() => getVariable() is NullableGenericVariable<T> variable ? variable.Value : default;

    protected void Write(IGenericVariable value) => setVariable?.Invoke(value);
}

public sealed class KZInt64FlowVariable(Func<IGenericVariable?> getVariable, Action<IGenericVariable>? setVariable)
    : KZAbstractFlowVariable(getVariable, setVariable)
{
    public long? Value { get => Read<long?>(); set => Write(new Int64Variable(value)); }
}

public sealed class KZFloat64FlowVariable(Func<IGenericVariable?> getVariable, Action<IGenericVariable>? setVariable)
    : KZAbstractFlowVariable(getVariable, setVariable)
{
    public double? Value { get => Read<double?>(); set => Write(new Float64Variable(value)); }
}

public sealed class KZBoolFlowVariable(Func<IGenericVariable?> getVariable, Action<IGenericVariable>? setVariable)
    : KZAbstractFlowVariable(getVariable, setVariable)
{
    public bool? Value { get => Read<bool?>(); set => Write(new BoolVariable(value)); }
}

public sealed class KZDateTimeFlowVariable(Func<IGenericVariable?> getVariable, Action<IGenericVariable>? setVariable)
    : KZAbstractFlowVariable(getVariable, setVariable)
{
    public DateTime? Value { get => Read<DateTime?>(); set => Write(new DateTimeVariable(value)); }
}

public sealed class KZStringFlowVariable(Func<IGenericVariable?> getVariable, Action<IGenericVariable>? setVariable)
    : KZAbstractFlowVariable(getVariable, setVariable)
{
    public string? Value { get => Read<string>(); set => Write(new StringVariable(value)); }
}
