using System;
using System.Collections.Generic;
using System.Globalization;
using Newtonsoft.Json;
using Newtonsoft.Json.Linq;
using Rpc.Marshaller;
using Vandrel.KZ.Tools;

namespace Vandrel.KZ.Mediator.PlayerProfile;

/// <summary>
/// JSON as the flat map of texts that the server keeps: an entry for each leaf, with its path and its type in the key,
/// such as "flags.[0]:bool".
/// </summary>
public sealed partial class JsonFlattenizer
{
    private readonly DelimitedString delimitedString = new('\\', '.', "[", "]");

    public Dictionary<string, string> JsonToDictionary(JToken? token) => Flat((token ?? JValue.CreateNull()).CreateReader(), []);

    /// <summary>The same without a tree in between.</summary>
    public Dictionary<string, string> TextToDictionary(string json) => Flat(new TextScanner(json), new(json.AsSpan().Count(',') + 1));

    private Dictionary<string, string> Flat(JsonReader json, Dictionary<string, string> values)
    {
        using var path = new TextBuffer();
        FromWire.Advance(json);
        FlattenizeToken(json, path, depth: 0, values);
        return values;
    }

    private void FlattenizeToken(JsonReader json, TextBuffer path, int depth, Dictionary<string, string> values)
    {
        var (start, count) = (path.Length, 0);
        if (json.TokenType == JsonToken.StartObject)
        {
            for (; FromWire.Advance(json) != JsonToken.EndObject; count++)
            {
                Separate();
                path.Write(delimitedString.Escape((string)json.Value!));
                FromWire.Advance(json);
                Enter();
            }
        }
        else if (json.TokenType == JsonToken.StartArray)
        {
            for (; FromWire.Advance(json) != JsonToken.EndArray; count++)
            {
                Separate();
                path.Write('[');
                path.Write(count);
                path.Write(']');
                Enter();
            }
        }

        if (count > 0)
            return;
        var (type, text) = Leaf(json);

        // A property without a name must not look like a record that is one single value.
        if (depth > 0 && path.Length == 0)
            path.Write(Nameless);
        path.Write(type);
        values[KeyCache.Shared.Get(path.Content)] = text;

        void Separate()
        {
            if (depth > 0)
                path.Write('.');
        }

        void Enter()
        {
            FlattenizeToken(json, path, depth + 1, values);
            path.Length = start;
        }
    }

    private static (string Type, string Text) Leaf(JsonReader json) => json.TokenType switch
    {
        JsonToken.EndObject => (":agg", "obj"),
        JsonToken.EndArray => (":agg", "arr"),
        JsonToken.Integer => (":long", TextOf(json.Value!, format: null)),
        JsonToken.Float => (":float", TextOf(json.Value!, "G17")),
        JsonToken.Boolean => (":bool", json.Value!.ToString()!),
        _ when json.Value is { } other => (":str", Convert.ToString(other, CultureInfo.InvariantCulture)!),
        _ => (":null", "null"),
    };

    /// <summary>Most numbers of a record are as they were when it was last sent.</summary>
    private static string TextOf(object number, string? format)
    {
        Span<char> text = stackalloc char[32];
        return ((ISpanFormattable)number).TryFormat(text, out var length, format, CultureInfo.InvariantCulture)
            ? KeyCache.Shared.Get(text[..length])
            : ((IFormattable)number).ToString(format, CultureInfo.InvariantCulture);
    }
}
