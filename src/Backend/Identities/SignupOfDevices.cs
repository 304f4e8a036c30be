using System.Collections.Generic;
using Net.Vandrel.Services.Markwell;
using Net.Vandrel.Services.Shared;
using Rpc;

namespace Backend.Identities;

/// <summary>Makes a player out of a device. One that is known gets its player back, so an answer or a file may be lost.</summary>
internal sealed class SignupOfDevices(Backstage stage, Players players) : SignupServiceServer<Caller, string>(stage.Marshaller)
{
    private const int MostNewPlayers = 300;

    private readonly Allowance newPlayers = new(stage, MostNewPlayers);

    public override Either<GenericFailure, IdentificationResponse> Signup(Caller ctx, AppId app, Alias sid, List<ExtraId> extras)
    {
        sid.Check();
        if (!sid.Id.IsInstallation())
            throw new Refusal(GenericFailureCode.AccessDenied, "Only a device can sign up");
        if (players.Find(sid.Id) is not { } player)
        {
            if (!newPlayers.Take())
                throw new Refusal(GenericFailureCode.EntityNotAvailable, "Too many have signed up within this hour");
            players.Attach(player = players.Create(), sid);
        }

        return players.Admit(player, app);
    }
}
