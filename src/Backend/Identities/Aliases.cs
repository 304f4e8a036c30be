using Net.Vandrel.Services.Markwell;
using Vandrel.KZ.Json;

namespace Backend.Identities;

/// <summary>What an alias proves. Whoever names one that is taken becomes its player, so naming it must not be easy.</summary>
internal static class Aliases
{
    // All of a player's aliases stand in his token, and that has to fit into a header.
    private const int LongestKey = 300;

    /// <summary>Names and addresses, as the player's identity keeps them.</summary>
    private const int LongestData = 1000;

    public static string Key(this AliasId alias) => IdlSerializer.Instance.Serialize(alias);

    /// <summary>Its id is known to one installation only.</summary>
    public static bool IsInstallation(this AliasId alias) => alias is AliasId.AliasDevice or AliasId.AliasBrowser or AliasId.AliasTest;

    /// <summary>Ids of accounts are public. Only the social network can tell whose they are, and it has been asked before.</summary>
    public static bool IsProven(this Alias alias) => alias.Id.IsInstallation() || alias.Id is AliasId.AliasFacebook;

    /// <summary>Devices without an id would all be one player.</summary>
    public static void Check(this Alias alias)
    {
        if (alias.Id is AliasId.AliasDevice { Value.InstallationId: null or "" } or AliasId.AliasBrowser { Value.Value: null or "" }
            || alias.Id.Key().Length > LongestKey
            || IdlSerializer.Instance.Serialize(alias.WithoutTokens()).Length > LongestKey + LongestData)
            throw new MalformedCall("The alias has no id, or says too much.");
    }

    /// <summary>The keys to accounts elsewhere are not kept.</summary>
    public static Alias WithoutTokens(this Alias alias) => new(
        alias.Data switch
        {
            AliasData.FacebookAliasData { Value: var data } => new AliasData.FacebookAliasData(new("", data.Name, data.Email)),
            AliasData.AppleIdAliasData { Value: var data } => new AliasData.AppleIdAliasData(new("", data.UserId, data.Email)),
            AliasData.GoogleAliasData { Value: var data } => new AliasData.GoogleAliasData(new(data.Name, data.Email, data.Locale, "", data.UserId)),
            var other => other,
        },
        alias.Id);
}
