using System;
using System.Collections.Generic;
using System.Linq;
using Newtonsoft.Json;
using Newtonsoft.Json.Linq;

namespace Vandrel.KZ.Mediator;

/// <summary>A configuration has no lists, only groups. This converter reads a group's children as a list, and ignores their names.</summary>
public sealed class ConfigObjectsToListConverter<T> : JsonConverter
{
    public override bool CanConvert(Type objectType) => objectType == typeof(List<T>);

    public override object ReadJson(JsonReader reader, Type objectType, object? existingValue, JsonSerializer serializer) =>
        JToken.Load(reader) is JObject group ? group.PropertyValues().Select(child => child.ToObject<T>()).ToList() : new List<T?>();

    public override void WriteJson(JsonWriter writer, object? value, JsonSerializer serializer)
    {
        if (value is not List<T> items)
            return;
        writer.WriteStartObject();
        foreach (var (index, item) in items.Index())
        {
            writer.WritePropertyName($"{typeof(T).Name}_{index}");
            serializer.Serialize(writer, item);
        }

        writer.WriteEndObject();
    }
}
