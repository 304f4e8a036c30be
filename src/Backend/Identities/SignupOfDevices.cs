using System.Collections.Generic;
using Net.Vandrel.Services.Markwell;
using Net.Vandrel.Services.Shared;
using Rpc;
using Rpc.Marshaller;
using Rpc.Transport.Server;

namespace Backend.Identities;

/// <summary>Makes a player out of a device.</summary>
internal sealed class SignupOfDevices(IJsonMarshaller marshaller, Players players, Tokens tokens)
    : SignupServiceServer<SimpleHttpServerContext, string>(marshaller)
{
    public override Either<GenericFailure, IdentificationResponse> Signup(SimpleHttpServerContext ctx, AppId app, Alias sid, List<ExtraId> extras)
    {
        var identity = players.Add(app, sid);
        return new IdentificationResponse(tokens.Issue(Players.Public(identity, app)), identity, []);
    }
}
