using System;
using System.Collections.Generic;
using System.Linq;
using Net.Vandrel.Services.Scrivane;

namespace Vandrel.KZ;

/// <summary>What the server is to assume of a player who has no score yet.</summary>
public sealed record KZLadderDefaultScore<T>(T UserData, ulong Score);

/// <summary>One row of a ladder.</summary>
public sealed record KZLadderUserData<T>(Guid IdentityId, ulong Rank, ulong Score, DateTime CreatedAt, T UserData)
{
    public KZLadderUserData(Rank rank, Func<Dictionary<string, string>, T> mapping)
        : this(rank.Id.User, rank.Rank_, rank.Score, rank.CreatedAt, mapping(rank.Meta)) { }
}

/// <param name="Me">The player, or the user that was asked about.</param>
public sealed record KZLadderUsers<T>(KZLadderUserData<T>? Me, KZLadderUserData<T>[] Others)
{
    public KZLadderUsers()
        : this(null, []) { }

    public KZLadderUsers(List<Rank> ranks, Rank? me, Func<Dictionary<string, string>, T> mapping)
        : this(me == null ? null : new(me, mapping), [.. ranks.Select(rank => new KZLadderUserData<T>(rank, mapping))]) { }
}
