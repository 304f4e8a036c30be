using Backend.Social;

namespace Backend.Identities;

/// <summary>The identity service: sign-up, login, and the accounts that lead to a player.</summary>
internal static class Markwell
{
    private const string Endpoint = "markwell";

    /// <param name="accounts">The accounts of the social network, with which players prove that a social alias is theirs.</param>
    public static Players Open(Backstage stage, Accounts accounts)
    {
        var players = new Players(stage);
        stage.Serve(Endpoint, new SignupOfDevices(stage, players), Access.Signature);
        stage.Serve(Endpoint, new Logins(stage, players), Access.Signature);
        stage.Serve(Endpoint, new Mutations(stage, players, accounts));
        stage.Serve(Endpoint, new Lookups(stage, players), Access.Anyone);
        return players;
    }
}
