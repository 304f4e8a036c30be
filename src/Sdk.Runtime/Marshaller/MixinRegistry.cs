using System;
using System.Collections.Generic;
using Newtonsoft.Json;

namespace Rpc.Marshaller;

/// <summary>
/// The records that can be read where this mixin is declared, by their full class names. Change it only before anything is read.
/// </summary>
public sealed class MixinRegistry(string mixin, Dictionary<string, Func<object>> factories)
{
    public void Register(string id, Func<object> factory) => factories[id] = factory;

    public void Unregister(string id) => factories.Remove(id);

    public object CreateInstance(string id) =>
        factories.TryGetValue(id, out var factory)
            ? factory()
            : throw new JsonSerializationException($"Unknown class name: {id} for interface {mixin}.");

    /// <summary>Writes a value under the name of its own type.</summary>
    public static void Write(JsonWriter writer, IRTTI value)
    {
        ArgumentNullException.ThrowIfNull(value);
        writer.WriteStartObject();
        writer.WritePropertyName(value.GetFullClassName());
        ((IMixinValue)value).WriteTo(writer);
        writer.WriteEndObject();
    }

    public M Read<M>(JsonReader reader)
        where M : IRTTI
    {
        var instance = (M)CreateInstance(FromWire.Case(reader));
        ((IMixinValue)instance).FillFrom(reader);
        FromWire.EndCase(reader);
        return instance;
    }
}
