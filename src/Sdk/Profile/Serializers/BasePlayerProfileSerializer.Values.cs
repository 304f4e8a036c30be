using System;
using System.Collections;
using System.Collections.Generic;
using System.Globalization;
using Newtonsoft.Json;
using Newtonsoft.Json.Linq;
using Vandrel.KZ.Extensions;

namespace Vandrel.KZ.Mediator;

public abstract partial class BasePlayerProfileSerializer
{
    private const string TimeFormat = "yyyy-MM-ddTHH:mm:ss.fffK";

    private readonly Dictionary<Type, CustomAdvancedSerializer> customSerializers = [];

    public void AddCustomSerializer<T>(CustomAdvancedGenericSerializer<T> customSerializer) => customSerializers[typeof(T)] = customSerializer;

    /// <summary>Whether it is written as one value, without a look at its members.</summary>
    protected bool IsValueLegitForSerialization(Type type, object? value)
    {
        type = value?.GetType() ?? Nullable.GetUnderlyingType(type) ?? type;
        return type.IsSimple() || value is JToken or Array { Rank: > 1 } || customSerializers.ContainsKey(type);
    }

    protected JToken GetJTokenFromObject(object? source, JsonSerializer? jsonSerializer = null) =>
        source != null && jsonSerializer == null && customSerializers.TryGetValue(source.GetType(), out var custom)
            ? custom.Serialize(source) ?? JValue.CreateNull()
            : GetWholeJToken(source, jsonSerializer);

    /// <summary>Without the custom serializers.</summary>
    /// <param name="jsonSerializer">For a member with a converter of its own.</param>
    protected JToken GetWholeJToken(object? source, JsonSerializer? jsonSerializer = null) => source switch
    {
        null => JValue.CreateNull(),
        _ when jsonSerializer != null => AsReadBack(JToken.FromObject(source, jsonSerializer)),
        int number => new JValue(number),
        bool flag => new JValue(flag),
        string text => new JValue(text),
        DateTime time => new JValue(time.ToString(TimeFormat, CultureInfo.InvariantCulture)),
        DateTimeOffset time => new JValue(time.ToString(TimeFormat, CultureInfo.InvariantCulture)),
        _ => AsReadBack(JToken.FromObject(source, serializer)),
    };

    protected static string KeyText(object key) => Convert.ToString(key, CultureInfo.InvariantCulture)!;

    protected static bool HasSimpleKeys(IDictionary dictionary)
    {
        for (var type = dictionary.GetType(); type != null; type = type.BaseType)
        {
            if (type.GenericTypeArguments is [var key, _])
                return key.IsSimple();
        }

        return false;
    }

    protected static IEnumerable<(string Key, object? Value)> EntriesOf(IDictionary dictionary)
    {
        foreach (DictionaryEntry entry in dictionary)
            yield return (KeyText(entry.Key), entry.Value);
    }

    /// <summary>Stores the slices as they fill. Nothing at all is one empty slice; a size below 1 puts all into the first.</summary>
    protected static void WriteSlices<TSlice>(IEnumerable<JToken> elements, int size, JObject root, string fullPath) where TSlice : JContainer, new()
    {
        var (slice, number) = (new TSlice(), 0);
        foreach (var element in elements)
        {
            slice.Add(element);
            if (slice.Count != size)
                continue;
            root[$"{EXPAND_ARRAY_PREFIX}{fullPath}.{number++}"] = slice;
            slice = new TSlice();
        }

        if (slice.Count > 0 || number == 0)
            root[$"{EXPAND_ARRAY_PREFIX}{fullPath}.{number}"] = slice;
    }

    /// <summary>
    /// Files and records bring times and ids back as texts, and floats as doubles. A tree that held them otherwise would
    /// look changed after every start.
    /// </summary>
    private static JToken AsReadBack(JToken token)
    {
        if (token is JValue value)
        {
            if (value.Value is float number)
                value.Value = (double)number;
            else if (value.Type is JTokenType.Date or JTokenType.Guid or JTokenType.TimeSpan or JTokenType.Uri or JTokenType.Bytes)
                value.Value = JsonConvert.DeserializeObject<string>(value.ToString(Formatting.None));
        }
        else
        {
            for (var child = token.First; child != null; child = child.Next)
                AsReadBack(child is JProperty property ? property.Value : child);
        }

        return token;
    }
}
