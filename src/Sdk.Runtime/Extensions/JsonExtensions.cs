using System.Collections.Generic;
using Newtonsoft.Json.Linq;

namespace Vandrel.KZ.Extensions;

/// <summary>Putting JSON objects together, and taking them apart.</summary>
public static class JsonExtensions
{
    /// <summary>Properties of the second take the place of those of the first.</summary>
    public static JObject Impose(this JObject to, JObject from)
    {
        foreach (var property in from.Properties())
            to[property.Name] = property.Value.DeepClone();
        return to;
    }

    /// <summary>The same, but objects that both have are put together in turn.</summary>
    public static void DeepImpose(this JObject to, JObject from)
    {
        foreach (var property in from.Properties())
        {
            if (to[property.Name] is JObject old && property.Value is JObject fresh)
                old.DeepImpose(fresh);
            else
                to[property.Name] = property.Value.DeepClone();
        }
    }

    /// <summary>Moves properties into an object of their own.</summary>
    /// <param name="fields">By name: nothing for the whole property, or such a map again for what to take from inside it.</param>
    public static JObject RemoveAndGetFields(this JObject? jObject, IReadOnlyDictionary<string, object?> fields)
    {
        var taken = new JObject();
        foreach (var (name, wanted) in fields)
        {
            if (jObject?.Property(name) is not { } property)
                continue;
            if (wanted == null || property.Value is JArray)
            {
                property.Remove();
                taken.Add(property);
            }
            else if (wanted is IReadOnlyDictionary<string, object?> inner && (property.Value as JObject).RemoveAndGetFields(inner) is { Count: > 0 } part)
            {
                taken.Add(name, part);
            }
        }

        return taken;
    }
}
