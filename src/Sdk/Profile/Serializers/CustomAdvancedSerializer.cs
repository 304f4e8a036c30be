using System.Numerics;
using Engine;
using Newtonsoft.Json.Linq;

namespace Vandrel.KZ.Mediator;

/// <summary>Writes a type as one value, so that its members are not looked into. It is read back like any object.</summary>
public abstract class CustomAdvancedSerializer
{
    public abstract JToken? Serialize(object source);
}

public abstract class CustomAdvancedGenericSerializer<T> : CustomAdvancedSerializer
{
    public sealed override JToken? Serialize(object source) => source is T value ? Serialize(value) : null;

    public abstract JToken Serialize(T source);
}

public sealed class Vector2Serializer : CustomAdvancedGenericSerializer<Vector2>
{
    public override JToken Serialize(Vector2 source) => new JObject { ["x"] = (double)source.X, ["y"] = (double)source.Y };
}

public sealed class Vector3Serializer : CustomAdvancedGenericSerializer<Vector3>
{
    public override JToken Serialize(Vector3 source) =>
        new JObject { ["x"] = (double)source.X, ["y"] = (double)source.Y, ["z"] = (double)source.Z };
}

public sealed class Vector4Serializer : CustomAdvancedGenericSerializer<Vector4>
{
    public override JToken Serialize(Vector4 source) =>
        new JObject { ["x"] = (double)source.X, ["y"] = (double)source.Y, ["z"] = (double)source.Z, ["w"] = (double)source.W };
}

public sealed class Vector2IntSerializer : CustomAdvancedGenericSerializer<Vector2Int>
{
    public override JToken Serialize(Vector2Int source) => new JObject { ["x"] = source.X, ["y"] = source.Y };
}

public sealed class Vector3IntSerializer : CustomAdvancedGenericSerializer<Vector3Int>
{
    public override JToken Serialize(Vector3Int source) => new JObject { ["x"] = source.X, ["y"] = source.Y, ["z"] = source.Z };
}
