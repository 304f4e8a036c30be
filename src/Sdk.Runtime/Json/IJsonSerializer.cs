using Newtonsoft.Json.Linq;

namespace Vandrel.KZ.Json;

/// <summary>One way to write values as compact JSON and to read them back. Safe from any thread.</summary>
public interface IJsonSerializer
{
    string Serialize(object? obj);
    T? Deserialize<T>(string json);
    T? Deserialize<T>(JToken jToken);

    /// <summary>Reads into an existing object.</summary>
    void DeserializeTo<T>(string json, T target) where T : class;
}
