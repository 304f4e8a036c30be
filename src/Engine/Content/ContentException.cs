using System;

namespace Engine;

/// <summary>Content that cannot be used. The message says where it lies and what is wrong with it.</summary>
public sealed class ContentException(string place, string fault, Exception? cause = null) : Exception($"{place}: {fault}", cause)
{
    public string Place { get; } = place;
}
