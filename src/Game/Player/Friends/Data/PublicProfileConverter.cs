using System.Reflection;
using Newtonsoft.Json;
using Newtonsoft.Json.Linq;
using Newtonsoft.Json.Serialization;
using Vandrel.KZ.Json;

namespace Game;

/// <summary>Keeps of a player's profile what he has made public, and nothing else: most of the rest would be empty, or nobody's business.</summary>
public sealed class PublicProfileConverter : JsonConverter<IPlayerProfile>
{
    private const string TypeTag = "$type";

    private static readonly JsonSerializer PublicMembers = JsonSerializer.Create(
        new JsonSerializerSettings(PersistenceTypeDependentJsonSerializer.Instance.Settings) { ContractResolver = new PublicOnly() });

    public override void WriteJson(JsonWriter writer, IPlayerProfile? value, JsonSerializer serializer)
    {
        if (value is UserData profile)
            JObject.FromObject(profile, PublicMembers).WriteTo(writer);
        else
            writer.WriteNull();
    }

    public override IPlayerProfile? ReadJson(JsonReader reader, Type objectType, IPlayerProfile? existingValue, bool hasExistingValue, JsonSerializer serializer)
    {
        if (JToken.Load(reader) is not JObject profile)
            return null;

        // There is one class of profiles. What a file calls it does not matter.
        profile.Remove(TypeTag);
        return profile.ToObject<UserData>(PublicMembers);
    }

    private sealed class PublicOnly : DefaultContractResolver
    {
        protected override IList<JsonProperty> CreateProperties(Type type, MemberSerialization memberSerialization) =>
            type == typeof(UserData)
                ? [.. base.CreateProperties(type, memberSerialization).Where(property => property.AttributeProvider!.GetAttributes(typeof(CofferPublicAttribute), true).Count > 0)]
                : base.CreateProperties(type, memberSerialization);
    }
}
