using Rpc.Transport.Authorization;

namespace Rpc.Transport.Client;

/// <summary>A transport over an open connection, on which the server can call back.</summary>
public interface IClientSocketTransport<C, D> : IClientTransport<C>
{
    void SetAuthorization(AuthMethod method);
    AuthMethod GetAuthorization();

    /// <summary>False if the service already has a dispatcher, which is then kept.</summary>
    bool RegisterBuzzer(IServiceDispatcher<C, D> dispatcher);

    bool UnregisterBuzzer(string id);
    void SetBuzzerContext(C context);
    C GetBuzzerContext();
}
