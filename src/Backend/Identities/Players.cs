using System;
using System.Collections.Concurrent;
using System.Collections.Generic;
using System.Linq;
using Engine;
using Net.Vandrel.Services.Markwell;
using Net.Vandrel.Services.Shared;

namespace Backend.Identities;

/// <summary>Everybody who has signed up, for as long as the backend runs.</summary>
public sealed class Players
{
    private readonly ConcurrentDictionary<Guid, PrivateIdentity> byId = new();

    public PrivateIdentity Add(AppId app, Alias alias)
    {
        var now = WallClock.UtcNow;
        var id = new IdentityId(Guid.NewGuid());
        return byId[id.Value] = new PrivateIdentity(
            [new AliasBinding(alias, now)],
            [],
            new Dictionary<string, ApplicationBinding> { [app.ToString()!] = new(now) },
            [],
            new IdentityMetadata(now),
            id,
            [new IdentitySecretKey(new IdentitySecret(Guid.NewGuid().ToString("N")), id)]);
    }

    public PrivateIdentity? Find(IdentityId id) => byId.GetValueOrDefault(id.Value);

    /// <summary>What a token says of its owner: no secrets.</summary>
    public static PublicIdentityStruct Public(PrivateIdentity identity, AppId app) => new(
        identity.Aliases.Select(binding => binding.Alias.Id).ToList(),
        identity.Applications,
        IdentityAudience.User,
        app,
        identity.Meta,
        identity.Identity,
        default);
}
