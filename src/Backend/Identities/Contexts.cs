using System;
using System.Collections.Generic;
using System.Linq;
using Engine;
using Net.Vandrel.Services.Markwell;
using Net.Vandrel.Services.Shared;
using Rpc;
using Rpc.Marshaller;
using Rpc.Transport.Server;

namespace Backend.Identities;

/// <summary>What a game keeps with a player's identity. Players reach only their own.</summary>
internal sealed class Contexts(IJsonMarshaller marshaller, Players players, Tokens tokens)
    : MutationsServiceServer<SimpleHttpServerContext, string>(marshaller)
{
    public override Either<GenericFailure, Context> ReadContext(SimpleHttpServerContext ctx, IdentityId identity, ContextId id, AppId app)
    {
        if (Own(ctx, identity) is not { } player)
            return Refused();
        return player.Contexts.Find(context => context.Id.Value == id.Value) is { } found
            ? found
            : new GenericFailure(null, [], GenericFailureCode.EntityNotFound, $"There is no context {id.Value}.");
    }

    public override Either<GenericFailure, IdentificationResponse> SaveContext(
        SimpleHttpServerContext ctx, IdentityId identity, ContextId id, AppId app, ContextData data, List<ExtraId> extras)
    {
        if (Own(ctx, identity) is not { } player)
            return Refused();

        // A new list each time: answers with the old one may still be on their way.
        lock (player)
            player.Contexts = [.. player.Contexts.Where(context => context.Id.Value != id.Value), new Context(data.Data, app, WallClock.UtcNow, id)];
        return new IdentificationResponse(tokens.Issue(Players.Public(player, app)), player, []);
    }

    private PrivateIdentity? Own(SimpleHttpServerContext caller, IdentityId identity) =>
        tokens.Check(caller.Authorization)?.Identity.Value == identity.Value ? players.Find(identity) : null;

    private static GenericFailure Refused() =>
        new(null, [], GenericFailureCode.AccessDenied, "That is somebody else's identity.");
}
