using System;

namespace Engine;

/// <summary>Lets content set a private member, and copies of its object take it over, as they do with public ones.</summary>
[AttributeUsage(AttributeTargets.Field | AttributeTargets.Property)]
public class ContentAttribute : Attribute;

/// <summary>The same for a member that must be set: content that leaves it out does not pass the check.</summary>
public sealed class RequiredAttribute : ContentAttribute;

/// <summary>The member holds a key of <see cref="Texts"/>; content with a key that no language has does not pass the check.</summary>
[AttributeUsage(AttributeTargets.Field | AttributeTargets.Property)]
public sealed class TextKeyAttribute : Attribute;

/// <summary>Keeps a public member out of content and copies: it belongs to the running object alone.</summary>
[AttributeUsage(AttributeTargets.Field | AttributeTargets.Property)]
public sealed class RuntimeAttribute : Attribute;
