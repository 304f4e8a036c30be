using System;
using System.Collections.Generic;

namespace Vandrel.KZ.Mediator.Teams;

/// <summary>How players can join a team. With an invite, they can join in every mode.</summary>
public enum TeamMode
{
    Public = 0,
    PublicWithApproval = 1,
    Private = 2,
}

/// <summary>What a member may do to others.</summary>
public enum TeamPrivilege
{
    InviteMember = 0,
    PromoteMember = 1,
    DemoteMember = 2,
    KickMember = 3,
}

/// <param name="Ranking">The higher, the more senior.</param>
public sealed record TeamRole(string Name, short Ranking, List<TeamPrivilege> Privileges, Guid RoleId);

/// <param name="ButGot">Null when the player has no such value.</param>
public sealed record UnmetTeamRequirement(long Required, long? ButGot);
