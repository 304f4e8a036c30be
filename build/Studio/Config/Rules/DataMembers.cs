using System;
using System.Collections.Generic;
using Engine;

namespace Studio.Config;

/// <summary>The members of data assets, in whose names capitals make no difference.</summary>
internal static class DataMembers
{
    /// <summary>Null when it is left out.</summary>
    public static ContentLine? Member(this ContentLine asset, string name) => asset.Below.Member(name);

    /// <inheritdoc cref="Member(ContentLine, string)"/>
    public static ContentLine? Member(this List<ContentLine> members, string name) =>
        members.Find(line => line.Name.Equals(name, StringComparison.OrdinalIgnoreCase));

    public static ContentLine Demand(this ContentLine asset, string name) => asset.Member(name) ?? throw asset.Fault($"a line with \"{name}\" is missing below this one");
}
