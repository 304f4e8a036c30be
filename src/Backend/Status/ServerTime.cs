using Net.Vandrel.Appstatus;

namespace Backend.Status;

/// <summary>Tells anybody the time. A game that gets no answer at one endpoint asks at the next.</summary>
internal sealed class ServerTime(Backstage stage) : AppStatusServiceServer<Caller, string>(stage.Marshaller)
{
    private static readonly string[] Endpoints = ["markwell", "coffer", "tallyhouse", "whirlen", "pingora", "scrivane"];

    public static void Open(Backstage stage)
    {
        foreach (var endpoint in Endpoints)
            stage.Serve(endpoint, new ServerTime(stage), Access.Anyone);
    }

    public override TimeResponse Time(Caller ctx) => new(ctx.Now);
}
