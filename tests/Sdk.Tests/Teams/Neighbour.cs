using System;
using System.Collections.Generic;
using Net.Vandrel.Services.Markwell;
using Net.Vandrel.Services.Shared;
using Net.Vandrel.Services.Teams;
using Rpc;
using Rpc.Marshaller;
using Rpc.Transport;
using Rpc.Transport.Authorization;
using Rpc.Transport.Client;

namespace Sdk.Tests.Teams;

/// <summary>Another player, who needs no SDK: he speaks to the services himself, and waits for each answer.</summary>
internal sealed class Neighbour
{
    private static readonly JsonNetMarshaller Json = new();

    public Neighbour(TestBackend server, string appId, string name)
    {
        var (app, alias) = (new AppId(Guid.Parse(appId)), new Alias(new AliasData.AliasTestData(new AliasTestData()), new AliasId.AliasTest(new AliasTest(name))));
        var signup = new SignupServiceClient(new SyncHttpTransport(server.Address + "markwell/v2/", Json));
        signup.Transport.SetHeaders(new() { ["X-Sig"] = Signature.ComputeSignature(Json.Marshal(new SignupService.InSignup(app, alias, [])), "at any time") });
        var answer = Ask<GenericFailure, IdentificationResponse>(ended => signup.Signup(app, alias, [], ended, Throw)).GetRight();
        Id = answer.Identity.Identity.Value;

        var line = new SyncHttpTransport(server.Address + "teams/v2/", Json);
        line.SetAuthorization(new AuthToken(answer.Token));
        (Members, Status, Admin, Chat) = (new(line), new(line), new(line), new(line));
    }

    public Guid Id { get; }

    public UserId User => new(Id);

    public ProtectedTeamServiceClient Members { get; }

    public ProtectedTeamStatusServiceClient Status { get; }

    public ProtectedTeamAdminServiceClient Admin { get; }

    public ProtectedTeamChatServiceClient Chat { get; }

    public static Either<L, R> Ask<L, R>(Action<Action<Either<L, R>>> call)
    {
        Either<L, R>? answer = null;
        call(one => answer = one);
        return answer!;
    }

    public static void Throw(Exception failure) => throw new InvalidOperationException("There was no answer.", failure);

    /// <returns>The name of the refusal, or of the result.</returns>
    public string Join(TeamIdWithTemplateId team, Guid? invite = null, long level = 10, List<Net.Vandrel.Services.Common.Traits.Trait>? traits = null) =>
        Ask<RecruitmentFailure, JoinResult>(ended => Members.Join(
            team, new JoinRequest([], new() { ["level"] = level }, User, invite is { } id ? new InviteId(id) : null, traits ?? []), ended, Throw))
            .Fold(result => result.Status.ToString(), failure => failure.GetType().Name);
}
