using System;
using static Net.Vandrel.Services.Teams.ProtectedTeamAdminService;

namespace Vandrel.KZ.Mediator.Teams;

/// <summary>Tells a team that is there from one that is still to be paid.</summary>
public sealed class StartTeamCreationSuccessVisitor(Action<long>? onTeamCreated, Action<string>? onPaymentRequired)
    : OutStartTeamCreationSuccess.IOutStartTeamCreationSuccessVisitor
{
    public void Visit(OutStartTeamCreationSuccess.TeamId value) => onTeamCreated?.Invoke(value.Value.Id);

    public void Visit(OutStartTeamCreationSuccess.TeamCreationInvoice value) => onPaymentRequired?.Invoke(value.Value.Token);
}
