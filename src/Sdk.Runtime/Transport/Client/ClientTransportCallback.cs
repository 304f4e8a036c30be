using System;

namespace Rpc.Transport.Client;

/// <summary>Who hears of the end of one call: either of the first two, and always the last.</summary>
public sealed class ClientTransportCallback<T>(Action<T>? onSuccess, Action<Exception>? onFailure, Action? onAny = null)
{
    public void Success(T result)
    {
        onSuccess?.Invoke(result);
        onAny?.Invoke();
    }

    public void Failure(Exception exception)
    {
        onFailure?.Invoke(exception);
        onAny?.Invoke();
    }
}
