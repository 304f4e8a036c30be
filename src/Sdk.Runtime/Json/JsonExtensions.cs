using Newtonsoft.Json.Linq;

namespace Vandrel.KZ.Extensions;

/// <summary>Putting JSON objects together.</summary>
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
}
