using System.Net;

namespace Rpc.Transport.Server;

/// <summary>Decides who may connect and call.</summary>
public interface IWebSocketServerHandlers<C>
{
    /// <summary>False refuses the connection.</summary>
    bool OnConnect(ConnectionContext<C> context, HttpListenerRequest request);

    /// <summary>Asked whenever the other side says who it is. Nothing is served before this has been true; false closes the connection.</summary>
    bool OnAuthorize(ConnectionContext<C> context);

    void OnDisconnect(ConnectionContext<C> context);
}
