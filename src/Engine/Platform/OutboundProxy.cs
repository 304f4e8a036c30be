using System;
using System.Net;
using System.Net.Http;

namespace Engine;

/// <summary>
/// The proxy that the machine names for all calls, but only for those that leave it: whoever runs a proxy elsewhere could not
/// reach the game's own backend.
/// </summary>
internal sealed class OutboundProxy(IWebProxy usual) : IWebProxy
{
    public ICredentials? Credentials
    {
        get => usual.Credentials;
        set => usual.Credentials = value;
    }

    /// <summary>For HTTP and sockets alike, if none has been used yet.</summary>
    public static void Install()
    {
        if (HttpClient.DefaultProxy is not OutboundProxy)
            HttpClient.DefaultProxy = new OutboundProxy(HttpClient.DefaultProxy);
    }

    public Uri? GetProxy(Uri destination) => IsBypassed(destination) ? null : usual.GetProxy(destination);

    public bool IsBypassed(Uri host) => host.IsLoopback || usual.IsBypassed(host);
}
