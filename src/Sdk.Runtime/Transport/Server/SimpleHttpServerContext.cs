using System.Net;

namespace Rpc.Transport.Server;

/// <summary>Who makes a call, as far as the request tells.</summary>
public sealed class SimpleHttpServerContext(HttpListenerRequest request)
{
    /// <summary>The header's value as it came.</summary>
    public string? Authorization { get; } = request.Headers[Headers.Authorization];

    public string? Signature { get; } = request.Headers[Headers.Signature];
}
