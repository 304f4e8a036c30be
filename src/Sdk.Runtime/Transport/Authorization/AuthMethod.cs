namespace Rpc.Transport.Authorization;

/// <summary>One way to prove who calls, as the value of the "Authorization" header.</summary>
public abstract class AuthMethod
{
    /// <summary>False when this way cannot be read back from a header.</summary>
    public abstract bool FromValue(string value);

    public abstract string ToValue();
}
