using System;

namespace Engine;

/// <summary>
/// What designers call a member in content files when code uses the plain word for something else. The most derived
/// type that has the name wins.
/// </summary>
[AttributeUsage(AttributeTargets.Property | AttributeTargets.Field)]
public sealed class ContentNameAttribute(string name) : Attribute
{
    public string Name { get; } = name;
}
