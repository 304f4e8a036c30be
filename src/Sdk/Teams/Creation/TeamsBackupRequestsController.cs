using System;
using System.Collections.Generic;
using System.Linq;
using Net.Vandrel.Services.Common.Traits;
using Net.Vandrel.Services.Tallyhouse;
using Vandrel.KZ.Core;
using Vandrel.KZ.Json;
using Vandrel.KZ.Mediator.Controller;
using Vandrel.KZ.Mediator.Tallyhouse.Inventory;
using Vandrel.KZ.Mediator.Tallyhouse.Inventory.Extensions;
using Vandrel.KZ.Mediator.Utils;

namespace Vandrel.KZ.Mediator.Teams;

public sealed class BackupRequestState
{
    /// <summary>The oldest first.</summary>
    public List<BaseTeamCreationBackupRequest> TeamCreationBackupRequests { get; set; } = [];
}

/// <summary>
/// Keeps teams that the player pays for until the service has answered, over restarts too. A request is on the disk before the call
/// that it covers; it leaves the disk together with what is given back for it.
/// </summary>
public sealed class TeamsBackupRequestsController : ControllerWithDeferredSave<BackupRequestState>
{
    private readonly DeferredCall deferredCall = new(forceActionOnGettingInternetConnection: true);
    private readonly Outbox<BaseTeamCreationBackupRequest> outbox;
    private TeamsController teamsController = null!;

    static TeamsBackupRequestsController() => PersistenceTypeDependentJsonSerializer.Allow(
        typeof(BackupRequestState), typeof(BaseTeamCreationBackupRequest), typeof(StartTeamCreationBackupRequest), typeof(FinalizeTeamCreationBackupRequest), typeof(Trait));

    public TeamsBackupRequestsController()
        : base(KZPath.User.TeamCommands, serializeTypes: true)
    {
        Load(new BackupRequestState());
        outbox = new(Requests, _ => Save(), request => request.Process(teamsController, () => outbox!.Done(), _ => outbox!.TryLater()))
        {
            Next = () => Requests.Find(request => !request.IsLive),
            Retries = deferredCall,
        };
    }

    private List<BaseTeamCreationBackupRequest> Requests => State!.TeamCreationBackupRequests;

    /// <summary>Whether a team of that template may still come of an earlier try.</summary>
    public bool IsWaitingFor(Guid templateId) => Requests.Exists(request => request.TemplateId == templateId);

    public void AddBackupRequestToQueue(BaseTeamCreationBackupRequest request)
    {
        outbox.Add(request);
        Flush();
    }

    /// <summary>On the disk at once: the ledger's copy of the inventory follows in the next frame, and then no longer tells.</summary>
    public void Settle(StartTeamCreationBackupRequest request, bool isTaken)
    {
        request.Payment = isTaken ? PaymentState.Taken : PaymentState.NotTaken;
        Flush();
    }

    /// <summary>
    /// An answer of the ledger was lost, or the program ended before it came. The copy of the inventory has all that was answered, so
    /// whatever a new one has less is what was taken then, and of two prices that are in doubt it pays each once.
    /// </summary>
    public void SettleFrom(UserInventory known, UserInventory found)
    {
        Dictionary<(Guid Item, Bucket? Bucket), int> missing = [];
        foreach (var request in Requests.OfType<StartTeamCreationBackupRequest>().Where(request => request is { Payment: PaymentState.Unknown, IsLive: false }))
        {
            var (place, price) = ((request.PaymentItem.Item.Id, known.FindBucket(request.BucketId, out _)), request.PaymentItem.Amount);
            var left = missing.TryGetValue(place, out var rest) ? rest : AmountIn(known, request) - AmountIn(found, request);
            missing[place] = left >= price ? left - price : left;
            Settle(request, left >= price);
        }

        static int AmountIn(UserInventory inventory, StartTeamCreationBackupRequest request) =>
            LocalInventoryController.GetItemAmountInBucket(request.PaymentItem.Item.Id, inventory.FindBucket(request.BucketId, out _));
    }

    public void RemoveBackupRequestFromQueue(BaseTeamCreationBackupRequest request) => outbox.Remove(request);

    /// <summary>There is one pass at a time, however often it is asked for.</summary>
    public void ProcessFinalizationQueue(TeamsController teamsController)
    {
        this.teamsController = teamsController;
        if (!outbox.Start())
            outbox.SendNext();
    }
}
