using Newtonsoft.Json;

namespace Vandrel.KZ.Json;

/// <summary>The content of state files.</summary>
public sealed class PersistenceJsonSerializer() : ReflectingSerializer(CreateSettings())
{
    public static PersistenceJsonSerializer Instance { get; } = new();

    internal static JsonSerializerSettings CreateSettings() => new()
    {
        NullValueHandling = NullValueHandling.Ignore,
        ReferenceLoopHandling = ReferenceLoopHandling.Ignore,
    };
}
