using System.Diagnostics.CodeAnalysis;
using Newtonsoft.Json.Linq;
using Vandrel.KZ.Mediator.PlayerProfile;

namespace Vandrel.KZ.Mediator;

/// <summary>
/// The only one that looks into the game's save object. It knows two forms of JSON: the stored one, in which expanded
/// and public members stand apart, and the default one, which looks like the class. For one thread at a time.
/// </summary>
public interface IPlayerProfileSerializer
{
    /// <summary>The stored form of all that goes to the server.</summary>
    JObject GetJson(IPlayerProfile playerProfile);

    /// <param name="ignored">What stays on the device, in the default form.</param>
    JObject GetJson(IPlayerProfile playerProfile, out JObject ignored);

    /// <summary>The stored form of a new object of that class. The caller may change it.</summary>
    JObject GetDefaultJson(IPlayerProfile playerProfile);

    /// <summary>Copies all members. The two objects share their collections afterwards.</summary>
    void LoadFromLocalProfile(IPlayerProfile destination, IPlayerProfile source);

    /// <summary>The same, but for the members that stay on the device.</summary>
    void LoadFromServerProfile(IPlayerProfile destination, IPlayerProfile source);

    /// <param name="source">In the default form. Members that it lacks keep their values.</param>
    void LoadFromJsonObject(IPlayerProfile destination, JObject source);

    /// <summary>Hands out both, whatever it answers. What has not changed shares the texts of those that they are compared with.</summary>
    bool IsJsonEquals(
        IPlayerProfile profile, ProfileTexts? compared, ProfileTexts? comparedIgnore, out ProfileTexts profileJobject, out ProfileTexts profileIgnore);

    bool IsJsonEquals(IPlayerProfile profile, JObject? compared, out JObject profileJson);

    /// <summary>A new object of the same class.</summary>
    [return: NotNullIfNotNull(nameof(profile))]
    T? New<T>(T? profile) where T : class, IPlayerProfile;

    /// <summary>A new object of the same class, filled from the stored form.</summary>
    T Parse<T>(T profile, JObject from) where T : class, IPlayerProfile;

    JObject ConvertToDefaultJsonObject(JObject from);

    /// <summary>Lays one tree in the default form over another.</summary>
    void DeepImpose(JObject to, JObject from);

    /// <summary>
    /// Whether a key of the stored form is a slice or an entry of something that this class writes. When such a key is no
    /// longer written, what it held is gone. Other keys may belong to another release of the game.
    /// </summary>
    bool IsEntryOfWrittenMember(IPlayerProfile profile, string key);
}
