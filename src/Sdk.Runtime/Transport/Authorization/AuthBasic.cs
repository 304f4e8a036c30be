using System;
using System.Text;

namespace Rpc.Transport.Authorization;

/// <summary>A name and a password.</summary>
public sealed class AuthBasic(string? user = null, string? pass = null) : AuthMethod
{
    public string? User { get; } = user;
    public string? Pass { get; } = pass;

    public override bool FromValue(string value) => false;

    public override string ToValue() => "Basic " + Convert.ToBase64String(Encoding.UTF8.GetBytes(User + ":" + Pass));
}
