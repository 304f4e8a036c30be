using System;
using System.Collections.Generic;
using Newtonsoft.Json;
using Newtonsoft.Json.Serialization;

namespace Game;

/// <summary>
/// The one way in which the game writes and reads JSON. An object that stands in two places is one object again after
/// reading, and where a member may hold several types the text names the one it is.
/// </summary>
public static class GameJson
{
    private static readonly KnownTypes Known = new();

    /// <summary>For values that are kept inside something else.</summary>
    public static JsonSerializerSettings Values { get; } = Make();

    /// <summary>For files, which people read: indented, and without what goes without saying.</summary>
    public static JsonSerializerSettings Files { get; } = Make(settings =>
    {
        settings.Formatting = Formatting.Indented;
        settings.DefaultValueHandling = DefaultValueHandling.IgnoreAndPopulate;
        settings.ObjectCreationHandling = ObjectCreationHandling.Replace;
    });

    /// <summary>
    /// Lets texts name a type. Only plain data may be on this list: a text that comes from somewhere else can have any of
    /// them created.
    /// </summary>
    public static void Allow(Type type) => Known.Add(type);

    private static JsonSerializerSettings Make(Action<JsonSerializerSettings>? change = null)
    {
        var settings = new JsonSerializerSettings
        {
            TypeNameHandling = TypeNameHandling.Auto,
            PreserveReferencesHandling = PreserveReferencesHandling.Objects,
            SerializationBinder = Known,
        };
        change?.Invoke(settings);
        return settings;
    }

    private sealed class KnownTypes : ISerializationBinder
    {
        private readonly Dictionary<string, Type> types = [];

        public void Add(Type type) => types[type.FullName!] = type;

        public Type BindToType(string? assemblyName, string typeName) =>
            types.TryGetValue(typeName, out var type) ? type : throw Refuse(typeName);

        public void BindToName(Type serializedType, out string? assemblyName, out string? typeName)
        {
            // Better to fail now than when somebody wants to read it.
            if (!types.ContainsKey(serializedType.FullName!))
                throw Refuse(serializedType.FullName!);
            assemblyName = serializedType.Assembly.GetName().Name;
            typeName = serializedType.FullName;
        }

        private static JsonSerializationException Refuse(string type) => new($"{type} is not on the list of types that a text may name.");
    }
}
