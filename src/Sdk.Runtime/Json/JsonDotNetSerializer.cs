using Newtonsoft.Json;

namespace Vandrel.KZ.Json;

/// <summary>Plain JSON, with nulls.</summary>
public sealed class JsonDotNetSerializer() : ReflectingSerializer(new JsonSerializerSettings())
{
    public static JsonDotNetSerializer Instance { get; } = new();
}
