using System;
using System.Collections.Generic;

namespace Rpc.Transport;

/// <summary>The headers by which a call proves who makes it.</summary>
internal static class Headers
{
    public const string Authorization = ClientTransport.REQUEST_JSON_WEB_TOKEN_HEADER;
    public const string Signature = ClientTransport.REQUEST_HEADER_X_SIG;
    public const string Proof = ClientTransport.REQUEST_HEADER_X_PROOF;

    public static bool IsCredential(string name) =>
        name.Equals(Authorization, StringComparison.OrdinalIgnoreCase)
        || name.Equals(Signature, StringComparison.OrdinalIgnoreCase)
        || name.Equals(Proof, StringComparison.OrdinalIgnoreCase);

    /// <summary>Copies the headers that every call carries, without credentials: those of one call must never be sent with another.</summary>
    public static Dictionary<string, string> WithoutCredentials(Dictionary<string, string> standing)
    {
        var headers = new Dictionary<string, string>(StringComparer.OrdinalIgnoreCase);
        foreach (var (name, value) in standing)
        {
            if (!IsCredential(name))
                headers[name] = value;
        }

        return headers;
    }
}
