using System;
using System.Threading.Tasks;

namespace Rpc.Transport.Server;

/// <summary>One connection, as the services see it.</summary>
public sealed class ConnectionContext<C>(Func<string, string, string, Task<string>> push)
{
    public SystemContext System { get; } = new();

    /// <summary>Whatever the server knows of its caller.</summary>
    public C? User { get; set; }

    /// <summary>Calls the other side.</summary>
    /// <param name="data">The arguments, as JSON.</param>
    /// <returns>The confirmation. It fails when the other side does, or is gone.</returns>
    public Task<string> Push(string service, string method, string data) => push(service, method, data);
}
