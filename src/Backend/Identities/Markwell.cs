namespace Backend.Identities;

/// <summary>Who the players are.</summary>
internal static class Markwell
{
    private const string Endpoint = "markwell";

    public static Players Open(Backstage stage)
    {
        var players = new Players(stage);
        stage.Serve(Endpoint, new SignupOfDevices(stage, players), Access.Signature);
        stage.Serve(Endpoint, new Logins(stage, players), Access.Signature);
        stage.Serve(Endpoint, new Mutations(stage, players));
        stage.Serve(Endpoint, new Lookups(stage, players), Access.Anyone);
        return players;
    }
}
