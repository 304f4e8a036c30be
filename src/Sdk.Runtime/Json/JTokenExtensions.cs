using System;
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
        catch (Exception)
        {
            // Each codec and converter has its own way to refuse.
            return default;
        }
    }
}
