namespace Rpc.Transport.Authorization;

/// <summary>The token of a player who is logged in.</summary>
public sealed class AuthToken(string? token = null) : AuthMethod
{
    public string? Token { get; set; } = token;

    public override bool FromValue(string value) => false;

    public override string ToValue() => "Bearer " + Token;
}
