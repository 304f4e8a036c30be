using System;

namespace Engine;

/// <summary>
/// A member's name in content files, where it differs from the name in code. If a base type has a member of the same name, content sets
/// that of the derived type.
/// </summary>
[AttributeUsage(AttributeTargets.Property | AttributeTargets.Field)]
public sealed class ContentNameAttribute(string name) : Attribute
{
    public string Name { get; } = name;
}
