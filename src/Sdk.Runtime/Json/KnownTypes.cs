using System;
using System.Collections.Concurrent;
using System.Collections.Generic;
using Newtonsoft.Json;
using Newtonsoft.Json.Serialization;

namespace Vandrel.KZ.Json;

/// <summary>
/// The types that a text may name. Only plain data may be among them: a text that comes from somewhere else can have any
/// of them created.
/// </summary>
public sealed class KnownTypes : ISerializationBinder
{
    private readonly ConcurrentDictionary<string, Type> types = new();

    /// <summary>The type may then also stand in lists and in dictionaries by text.</summary>
    public void Add(Type type)
    {
        foreach (var known in new[] { type, typeof(List<>).MakeGenericType(type), typeof(Dictionary<,>).MakeGenericType(typeof(string), type) })
            types[NameOf(known)] = known;
    }

    public Type BindToType(string? assemblyName, string typeName) =>
        types.TryGetValue(typeName, out var type) ? type : throw Refuse(typeName);

    public void BindToName(Type serializedType, out string? assemblyName, out string? typeName)
    {
        typeName = NameOf(serializedType);

        // Better to fail now than when somebody wants to read it.
        if (!types.ContainsKey(typeName))
            throw Refuse(typeName);
        assemblyName = null;
    }

    // The full name of a list has the versions of libraries in it, and the next update could not read the text any more.
    private static string NameOf(Type type) => type.ToString();

    private static JsonSerializationException Refuse(string type) => new($"{type} is not on the list of types that a text may name.");
}
