namespace Rpc.Transport.Client;

/// <summary>What the generated clients of all pushes share.</summary>
public abstract class BuzzerClient<C, D>(IClientSocketTransport<C, D> transport)
{
    public IClientSocketTransport<C, D> Transport { get; set; } = transport;
}
