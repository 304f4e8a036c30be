using System;

namespace Vandrel.KZ.General;

public static class ApiAbstractVariableFactory
{
    /// <summary>The view that goes with the variable's type.</summary>
    public static KZAbstractFlowVariable TransformToApiVariable(
        IGenericVariable variable, Action<IGenericVariable>? setVariable, Func<IGenericVariable?> getVariable) => variable.Type switch
        {
            VariableType.Int => new KZInt64FlowVariable(getVariable, setVariable),
            VariableType.Double => new KZFloat64FlowVariable(getVariable, setVariable),
            VariableType.String => new KZStringFlowVariable(getVariable, setVariable),
            VariableType.Boolean => new KZBoolFlowVariable(getVariable, setVariable),
            VariableType.DateTime => new KZDateTimeFlowVariable(getVariable, setVariable),
            _ => throw new ArgumentOutOfRangeException(nameof(variable)),
        };
}
