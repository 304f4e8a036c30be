using System;
using Newtonsoft.Json;

namespace Rpc.Marshaller;

/// <summary>
/// Base of the codecs. One codec writes and reads one type, always as a whole: a value that is already
/// there is never filled up.
/// </summary>
public abstract class JsonNetConverter<T> : JsonConverter
{
    public override void WriteJson(JsonWriter writer, object? value, JsonSerializer serializer) =>
        WriteJson(writer, (T?)value, serializer);

    public override object? ReadJson(JsonReader reader, Type objectType, object? existingValue, JsonSerializer serializer)
    {
        if (reader.TokenType == JsonToken.Null && Nullable.GetUnderlyingType(objectType) != null)
            return null;

        // Contract types also stand inside state files, whose readers have settings of their own.
        var (dates, depth) = (reader.DateParseHandling, reader.MaxDepth);
        reader.DateParseHandling = DateParseHandling.None;
        reader.MaxDepth = JsonNetMarshaller.MaxDepth;
        try
        {
            return ReadJson(reader, objectType, default, false, serializer);
        }
        finally
        {
            (reader.DateParseHandling, reader.MaxDepth) = (dates, depth);
        }
    }

    public override bool CanConvert(Type objectType) => typeof(T).IsAssignableFrom(objectType);

    public abstract void WriteJson(JsonWriter writer, T? value, JsonSerializer serializer);

    public abstract T ReadJson(JsonReader reader, Type objectType, T? existingValue, bool hasExistingValue, JsonSerializer serializer);
}
