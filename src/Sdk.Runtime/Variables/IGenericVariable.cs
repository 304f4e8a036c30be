using Newtonsoft.Json;
using Newtonsoft.Json.Linq;

namespace Vandrel.KZ.General;

/// <summary>A value whose type is only known at run time, or the lack of one.</summary>
[JsonConverter(typeof(GenericVariableConverter))]
public interface IGenericVariable
{
    bool HasValue { get; }
    VariableType Type { get; }
    JToken? GetJsonToken();
    IGenericVariable Copy();

    /// <summary>Takes over the other's value, or its lack. False when the types do not go together.</summary>
    bool SetValue(IGenericVariable? source);
}
