using System;
using System.Collections.Generic;
using System.Globalization;
using System.Reflection;

namespace Engine;

/// <summary>Calls operations that content names: by clips at a moment.</summary>
internal static class OperationCall
{
    private static readonly HashSet<(string Owner, string Operation)> Reported = [];

    /// <summary>Calls the public operation on every component of the object that has it; nobody at all is reported once.</summary>
    public static void Send(SceneObject receiver, string operation, object? argument)
    {
        var heard = false;
        foreach (var component in receiver.Components.ToArray())
        {
            if (Find(component.GetType(), operation) is not { } method)
                continue;
            heard = true;
            try
            {
                method.Invoke(component, Arguments(method, argument));
            }
            catch (TargetInvocationException exception)
            {
                EngineLog.Exception(exception.InnerException ?? exception, component);
            }
        }

        if (!heard && Reported.Add((receiver.Name, operation)))
            EngineLog.Warning($"Nobody on {receiver.Name} has the operation {operation} that a clip calls.", receiver);
    }

    private static MethodInfo? Find(Type type, string operation)
    {
        foreach (var method in type.GetMethods(BindingFlags.Instance | BindingFlags.Public))
        {
            if (method.Name == operation && method.GetParameters().Length <= 1)
                return method;
        }

        return null;
    }

    private static object?[] Arguments(MethodInfo method, object? argument)
    {
        var parameters = method.GetParameters();
        if (parameters.Length == 0)
            return [];
        var type = parameters[0].ParameterType;
        return argument == null || type.IsInstanceOfType(argument)
            ? [argument]
            : [type.IsEnum
                ? Enum.Parse(type, argument.ToString()!, ignoreCase: true)
                : Convert.ChangeType(argument, type, CultureInfo.InvariantCulture)];
    }
}
