using System;
using System.Threading.Tasks;

namespace Rpc.Transport.Server;

/// <summary>One connection, as the services see it.</summary>
public sealed class ConnectionContext<C>(Func<string, string, string, Task<string>> push, Action<string> close)
{
    public SystemContext System { get; } = new();

    /// <summary>Whatever the server knows of its caller.</summary>
    public C? User { get; set; }

    /// <summary>Calls the other side. What it is told while one of its own calls is served reaches it after the answer.</summary>
    /// <param name="data">The arguments, as JSON.</param>
    /// <returns>
    /// The confirmation. It fails when the other side does, or is gone. While a call is served, for whomever, there is nothing to
    /// wait for: the confirmation may need the very answer that is being made, so this is done at once and says nothing.
    /// </returns>
    public Task<string> Push(string service, string method, string data) => push(service, method, data);

    /// <summary>Says goodbye, after all that is still to be told.</summary>
    public void Close(string reason) => close(reason);
}
