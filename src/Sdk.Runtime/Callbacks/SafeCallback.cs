using System;
using System.Diagnostics.CodeAnalysis;
using Vandrel.KZ.Core;

namespace Vandrel.KZ.Tools;

/// <summary>Calls into the game. What fails there is the game's problem and is reported, not the SDK's, and all other listeners still hear.</summary>
public static class SafeCallback
{
    public static void Call(Action? callback)
    {
        foreach (var listener in Delegate.EnumerateInvocationList(callback))
        {
            try
            {
                listener();
            }
            catch (Exception exception)
            {
                LogError(exception);
            }
        }
    }

    public static void Call<T>(Action<T>? callback, T value)
    {
        foreach (var listener in Delegate.EnumerateInvocationList(callback))
            Call(() => listener(value));
    }

    public static void Call<T1, T2>(Action<T1, T2>? callback, T1 first, T2 second)
    {
        foreach (var listener in Delegate.EnumerateInvocationList(callback))
            Call(() => listener(first, second));
    }

    public static void Call<T1, T2, T3>(Action<T1, T2, T3>? callback, T1 first, T2 second, T3 third)
    {
        foreach (var listener in Delegate.EnumerateInvocationList(callback))
            Call(() => listener(first, second, third));
    }

    [return: NotNullIfNotNull(nameof(callback))]
    public static Action? Wrap(Action? callback) => callback == null ? null : () => Call(callback);

    [return: NotNullIfNotNull(nameof(callback))]
    public static Action<T>? Wrap<T>(Action<T>? callback) => callback == null ? null : value => Call(callback, value);

    [return: NotNullIfNotNull(nameof(callback))]
    public static Action<T1, T2>? Wrap<T1, T2>(Action<T1, T2>? callback) =>
        callback == null ? null : (first, second) => Call(callback, first, second);

    /// <summary>As a whole text: of what is filled in later, the log would not show anything, and its author needs to know.</summary>
    public static void LogError(Exception exception) => KZDebug.AppFlow.LogError(
        $"An error occured in callback: \"{exception.Message}\"\nStack trace:\n{exception.StackTrace}");
}
