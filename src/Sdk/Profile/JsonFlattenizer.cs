using System.Collections.Generic;
using System.Globalization;
using Newtonsoft.Json.Linq;
using Vandrel.KZ.Tools;

namespace Vandrel.KZ.Mediator.PlayerProfile;

/// <summary>
/// JSON as the flat map of texts that the server keeps: an entry for each leaf, with its path and its type in the key,
/// such as "flags.[0]:bool".
/// </summary>
public sealed partial class JsonFlattenizer
{
    private readonly DelimitedString delimitedString = new('\\', '.', "[", "]");

    public Dictionary<string, string> JsonToDictionary(JToken? token)
    {
        var values = new Dictionary<string, string>();
        FlattenizeToken(null, token, values);
        return values;
    }

    private static string Step(string? path, string step) => path == null ? step : $"{path}.{step}";

    private static (string Type, string Text) Leaf(JToken? token) => token switch
    {
        JObject => (":agg", "obj"),
        JArray => (":agg", "arr"),
        JValue { Value: not null, Type: JTokenType.Integer } number => (":long", number.ToString(CultureInfo.InvariantCulture)),
        JValue { Value: not null, Type: JTokenType.Float } number => (":float", number.ToString("G17", CultureInfo.InvariantCulture)),
        JValue { Value: bool flag } => (":bool", flag.ToString()),
        JValue { Value: not null } other => (":str", other.ToString(CultureInfo.InvariantCulture)),
        _ => (":null", "null"),
    };

    private void FlattenizeToken(string? path, JToken? token, Dictionary<string, string> values)
    {
        if (token is JObject { Count: > 0 } properties)
        {
            foreach (var (name, value) in properties)
                FlattenizeToken(Step(path, delimitedString.Escape(name)), value, values);
        }
        else if (token is JArray { Count: > 0 } items)
        {
            for (var i = 0; i < items.Count; i++)
                FlattenizeToken(Step(path, $"[{i}]"), items[i], values);
        }
        else if (token is null or JValue or JObject or JArray)
        {
            var (type, text) = Leaf(token);

            // A property without a name must not look like a record that is one single value.
            values[(path == "" ? Nameless : path) + type] = text;
        }
    }
}
