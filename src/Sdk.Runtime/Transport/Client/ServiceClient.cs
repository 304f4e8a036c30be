namespace Rpc.Transport.Client;

/// <summary>What the generated clients of all services share.</summary>
public abstract class ServiceClient<C>(IClientTransport<C> transport)
{
    public IClientTransport<C> Transport { get; set; } = transport;
}
