using System;
using System.Threading;

namespace Vandrel.KZ.Tools;

/// <summary>How far the SDK's start has come, for the guards and routines of this layer. The game asks `KZApi`.</summary>
internal static class SdkState
{
    static SdkState() => SdkHelper.Ended += () =>
    {
        IsInit = IsLogin = false;
        OnInit = null;
    };

    /// <summary>Raised once, on the main thread. <see cref="IsInit"/> is true by then.</summary>
    public static event Action? OnInit;

    /// <summary>Every controller has been built.</summary>
    public static bool IsInit { get; set; }

    /// <summary>The game no longer waits for the login.</summary>
    public static bool IsLogin { get; set; }

    /// <summary>The last step of the SDK's start.</summary>
    public static void FinishInit()
    {
        IsInit = true;
        foreach (var handler in Delegate.EnumerateInvocationList(Interlocked.Exchange(ref OnInit, null)))
            SafeCallback.Call(handler);
    }
}
