using System;
using Rpc;
using Vandrel.KZ.Tools;

namespace Vandrel.KZ.UnifiedSdk;

/// <summary>Lends the SDK's way to the main thread to the transports.</summary>
public sealed class MainThreadDispatcher : BaseSingleton<MainThreadDispatcher>, IMainThreadDispatcher
{
    public void Dispatch(Action action) => Tools.MainThreadDispatcher.Enqueue(action);
}
