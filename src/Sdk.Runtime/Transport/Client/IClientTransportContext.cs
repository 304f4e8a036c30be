namespace Rpc.Transport.Client;

/// <summary>Marks what a caller may hand to a transport along with one call.</summary>
public interface IClientTransportContext;
