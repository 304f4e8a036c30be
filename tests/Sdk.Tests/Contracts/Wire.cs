using System;
using System.Reflection;
using System.Runtime.ExceptionServices;
using Rpc.Marshaller;

namespace Sdk.Tests.Contracts;

/// <summary>Calls the marshaller with a type that is known only at run time.</summary>
internal static class Wire
{
    private static readonly JsonNetMarshaller Marshaller = new();

    public static object? Read(Type type, string text) => Call(nameof(Marshaller.Unmarshal), type, text);

    public static string Write(Type type, object? value) => (string)Call(nameof(Marshaller.Marshal), type, value)!;

    private static object? Call(string method, Type type, object? argument)
    {
        try
        {
            return typeof(JsonNetMarshaller).GetMethod(method)!.MakeGenericMethod(type).Invoke(Marshaller, [argument]);
        }
        catch (TargetInvocationException failure)
        {
            ExceptionDispatchInfo.Throw(failure.InnerException!);
            throw;
        }
    }
}
