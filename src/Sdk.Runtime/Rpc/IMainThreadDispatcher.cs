using System;

namespace Rpc;

/// <summary>The way from any thread to the one that callers live on.</summary>
public interface IMainThreadDispatcher
{
    void Dispatch(Action action);
}
