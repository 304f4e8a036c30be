using System.Collections.Generic;

namespace Contracts.Model;

/// <summary>A method of a service with its types looked up.</summary>
/// <param name="WireName">Its name in messages; that in code begins with a capital letter.</param>
/// <param name="Result">The type that a caller gets; null when the call answers nothing, as every push.</param>
public sealed record Call(string WireName, IReadOnlyList<Member> Arguments, string? Result)
{
    public string Name => WireName.Substring(0, 1).ToUpperInvariant() + WireName.Substring(1);

    /// <summary>The record that carries the arguments. A method without any has none.</summary>
    public string Input => "In" + Name;
}
