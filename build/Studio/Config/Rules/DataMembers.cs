using System;
using System.Collections.Generic;
using Engine;

namespace Studio.Config;

/// <summary>Finds the members of data assets by name, whatever the letter case.</summary>
internal static class DataMembers
{
    /// <summary>The member of this name; null if it is left out.</summary>
    public static ContentLine? Member(this ContentLine asset, string name) => asset.Below.Member(name);

    /// <inheritdoc cref="Member(ContentLine, string)"/>
    public static ContentLine? Member(this List<ContentLine> members, string name) =>
        members.Find(line => line.Name.Equals(name, StringComparison.OrdinalIgnoreCase));

    public static ContentLine Require(this ContentLine asset, string name) => asset.Member(name) ?? throw asset.Fault($"a line with \"{name}\" is missing below this one");
}
