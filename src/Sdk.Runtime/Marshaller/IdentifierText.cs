using System;

namespace Rpc.Marshaller;

/// <summary>Takes the text of an identifier apart: its type, "#", and its parts.</summary>
public static class IdentifierText
{
    public static string[] Split(string? value, string type, int count, char[] separator)
    {
        ArgumentNullException.ThrowIfNull(value);
        if (!value.StartsWith(type, StringComparison.Ordinal) || value.Length == type.Length || value[type.Length] != '#')
            throw new ArgumentException($"Expected identifier for type {type}, got {value}");
        var parts = value[(type.Length + 1)..].Split(separator);
        return parts.Length == count
            ? parts
            : throw new ArgumentException($"Expected identifier for type {type} with {count} parts, got {parts.Length} in string {value}");
    }
}
