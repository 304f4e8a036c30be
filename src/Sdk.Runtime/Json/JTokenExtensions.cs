using System;
using Newtonsoft.Json;
using Newtonsoft.Json.Linq;

namespace Vandrel.KZ.Json;

public static class JTokenExtensions
{
    /// <summary>The member of that name; nothing when there is none, or it is of another kind.</summary>
    public static T? TryGet<T>(this JToken? token, string name)
    {
        try
        {
            return (token as JObject)?[name] is { Type: not JTokenType.Null } member ? member.ToObject<T>() : default;
        }
        catch (Exception exception) when (exception is JsonException or ArgumentException or FormatException or OverflowException or InvalidCastException)
        {
            return default;
        }
    }
}
