using Newtonsoft.Json;

namespace Rpc.Marshaller;

/// <summary>A record that can stand behind a mixin, and so must be written and filled without knowing its type.</summary>
public interface IMixinValue : IRTTI
{
    void WriteTo(JsonWriter writer);

    /// <summary>Takes over the members that the object at the reader has, whatever the letter case of their keys.</summary>
    void FillFrom(JsonReader reader);
}
