using Rpc.Transport;
using static Rpc.Transport.ClientTransportContext;

namespace Vandrel.KZ.TransportFactory;

/// <summary>How the SDK makes its calls, where they do not simply wait for a login.</summary>
public static class TransportContexts
{
    /// <summary>For what makes no sense later.</summary>
    public static readonly ClientTransportContext TransportContextJwtFailOnAuth = new(AuthMethod.Jwt, failOnAuthError: true);

    /// <summary>For signing up and logging in.</summary>
    public static readonly ClientTransportContext SignedTransportContext = new(AuthMethod.Signature, failOnAuthError: false);

    public static readonly ClientTransportContext NoAuthTransportContext = new(AuthMethod.NoAuth, failOnAuthError: false);

    /// <summary>For logging in as somebody, which only the holder of his secret may.</summary>
    public static ClientTransportContext SignedWith(string? secret) => new(AuthMethod.Signature, failOnAuthError: false) { Secret = secret };
}
