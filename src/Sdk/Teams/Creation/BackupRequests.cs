using System;
using System.Collections.Generic;
using Net.Vandrel.Services.Common.Traits;
using Net.Vandrel.Services.Tallyhouse;
using Net.Vandrel.Services.Teams;
using Rpc;
using static Net.Vandrel.Services.Teams.ProtectedTeamAdminService;

namespace Vandrel.KZ.Mediator.Teams;

/// <summary>A team that the player pays for, and of which nobody knows yet whether it is there.</summary>
public abstract class BaseTeamCreationBackupRequest
{
    public Guid TemplateId { get; set; }

    public TeamParametersStruct TeamParameters { get; set; } = null!;

    /// <summary>What the game keeps with the founder.</summary>
    public List<Trait> UserData { get; set; } = [];

    /// <summary>Where the price comes from.</summary>
    public string? BucketId { get; set; }

    /// <summary>Its caller still waits for the answer, so the queue leaves it alone.</summary>
    internal bool IsLive { get; set; }

    /// <param name="onPassed">It has been answered, or never can be.</param>
    public abstract void Process(TeamsController controller, Action onPassed, Action<Exception> onTransportFail);
}

/// <summary>What is known of a price that the game takes itself.</summary>
public enum PaymentState
{
    Taken,

    /// <summary>The ledger has been asked to take it, and has not answered.</summary>
    Unknown,
    NotTaken,
}

/// <summary>The game takes the price, and then asks for the team.</summary>
public sealed class StartTeamCreationBackupRequest : BaseTeamCreationBackupRequest
{
    public StartTeamCreationBackupRequest() { }

    public StartTeamCreationBackupRequest(
        ItemUnit paymentItem, Dictionary<string, long> requiredConditions, string? bucketId, Guid templateId, TeamParametersStruct teamParameters, List<Trait> userData)
    {
        (PaymentItem, RequiredConditions, BucketId) = (paymentItem, requiredConditions, bucketId);
        (TemplateId, TeamParameters, UserData) = (templateId, teamParameters, userData);
    }

    public ItemUnit PaymentItem { get; set; } = null!;

    public Dictionary<string, long> RequiredConditions { get; set; } = [];

    public PaymentState Payment { get; set; }

    /// <summary>
    /// The team that the player had then. The service takes the same words for a question that it has answered, and with that team for
    /// an answer nothing new was bought.
    /// </summary>
    public long? TeamBefore { get; set; }

    public override void Process(TeamsController controller, Action onPassed, Action<Exception> onTransportFail)
    {
        if (Payment == PaymentState.Unknown)
            controller.ReadInventory(() => Process(controller, onPassed, onTransportFail), onTransportFail);
        else if (Payment == PaymentState.NotTaken)
            onPassed();
        else if (!controller.TeamTemplates.ContainsKey(TemplateId))
            GiveBack();
        else
            controller.StartTeamCreation(TemplateId, TeamParameters, UserData, RequiredConditions, null, null, null, End, onTransportFail);

        void End(Either<TeamCreationError, OutStartTeamCreationSuccess> answer) =>
            answer.Match(created => created.Visit(new StartTeamCreationSuccessVisitor(Succeed, _ => GiveBack())), _ => GiveBack());

        void Succeed(long team)
        {
            if (team == TeamBefore)
            {
                GiveBack();
                return;
            }

            // Before the request goes: whoever founds the same again must not pay for this one.
            controller.Remember(team, TemplateId);
            onPassed();
        }

        void GiveBack()
        {
            controller.GrantItemsBack(PaymentItem, BucketId);
            onPassed();
        }
    }
}

/// <summary>The ledger has taken the price, and its receipt is worth a team.</summary>
public sealed class FinalizeTeamCreationBackupRequest : BaseTeamCreationBackupRequest
{
    public FinalizeTeamCreationBackupRequest() { }

    public FinalizeTeamCreationBackupRequest(TeamCreationReceipt receipt, string? bucketId, Guid templateId, TeamParametersStruct teamParameters, List<Trait> userData) =>
        (Receipt, BucketId, TemplateId, TeamParameters, UserData) = (receipt, bucketId, templateId, teamParameters, userData);

    public TeamCreationReceipt Receipt { get; set; } = null!;

    /// <summary>After a refusal the service still knows that it is paid, and asks for nothing next time.</summary>
    public override void Process(TeamsController controller, Action onPassed, Action<Exception> onTransportFail)
    {
        if (controller.TeamTemplates.ContainsKey(TemplateId))
            controller.FinalizeTeamCreation(TemplateId, Receipt, TeamParameters, UserData, null, null, _ => onPassed(), onTransportFail);
        else
            onPassed();
    }
}
