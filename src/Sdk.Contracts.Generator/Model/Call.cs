using System.Collections.Generic;

namespace Contracts.Model;

/// <summary>A method of a service with its types looked up.</summary>
/// <param name="WireName">The method's name in messages. In code it begins with a capital letter.</param>
/// <param name="Result">The type that a caller gets; null if the call returns nothing, as for every push.</param>
public sealed record Call(string WireName, IReadOnlyList<Member> Arguments, string? Result)
{
    public string Name => WireName.Substring(0, 1).ToUpperInvariant() + WireName.Substring(1);

    /// <summary>The name of the record with the arguments. A method without arguments has no such record.</summary>
    public string Input => "In" + Name;
}
