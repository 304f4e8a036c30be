using System;
using System.Collections.Concurrent;
using System.Security.Cryptography;
using System.Text;
using Engine;
using Net.Vandrel.Services.Markwell;
using Rpc.Marshaller;

namespace Backend.Identities;

/// <summary>The access tokens of one backend. Their middle part tells the game who it is and until when.</summary>
public sealed class Tokens(IJsonMarshaller marshaller)
{
    private static readonly string Header = Encode("""{"alg":"HS256","typ":"JWT"}""");

    private readonly byte[] key = RandomNumberGenerator.GetBytes(32);
    private readonly ConcurrentDictionary<string, PublicIdentityStruct> issued = new();

    public TimeSpan Lifetime { get; set; } = TimeSpan.FromHours(1);

    public string Issue(PublicIdentityStruct identity)
    {
        identity.Expiration = WallClock.UtcNow + Lifetime;
        var signed = $"{Header}.{Encode(marshaller.Marshal(identity))}";
        var token = $"{signed}.{Encode(HMACSHA256.HashData(key, Encoding.UTF8.GetBytes(signed)))}";
        issued[token] = identity;
        return token;
    }

    /// <summary>Whose token stands in the header, or null when it is none of ours or too old.</summary>
    public PublicIdentityStruct? Check(string? authorization)
    {
        const string bearer = "Bearer ";
        return authorization != null && authorization.StartsWith(bearer, StringComparison.Ordinal)
            && issued.TryGetValue(authorization[bearer.Length..], out var identity) && identity.Expiration > WallClock.UtcNow
            ? identity
            : null;
    }

    private static string Encode(string text) => Encode(Encoding.UTF8.GetBytes(text));

    private static string Encode(byte[] bytes) => Convert.ToBase64String(bytes).TrimEnd('=').Replace('+', '-').Replace('/', '_');
}
