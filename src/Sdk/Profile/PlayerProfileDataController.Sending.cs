using System;
using System.Collections.Generic;
using Net.Vandrel.Services.Coffer;
using Net.Vandrel.Services.Shared;
using Newtonsoft.Json.Linq;
using Rpc.Transport;
using Vandrel.KZ.Extensions;

namespace Vandrel.KZ.Mediator.PlayerProfile;

/// <content>One update at a time goes to the server, with the records that differ from its copy. None is tried again: the next one covers it.</content>
public sealed partial class PlayerProfileDataController
{
    /// <summary>The scores of a thousand levels are one record.</summary>
    private static readonly ClientTransportContext WrittenElsewhere =
        new(ClientTransportContext.AuthMethod.Jwt, failOnAuthError: false, serializeInSeparateThread: true);

    private bool savingInProcess;
    private JObject? profileForSaving;
    private JObject? defaultJson;

    /// <summary>The server has all that was saved.</summary>
    public event Action? OnSaveCompleted;

    public event Action<Exception>? OnSaveFailed;

    private JObject LastKnownRemoteSave => remotePlayerProfileStorage.GetLastKnownRemoteSave()!;

    private JObject DefaultJson => defaultJson ??= profileSerializer.GetDefaultJson(PlayerProfile!);

    /// <summary>The server has no records for what has never differed from a new profile.</summary>
    private JObject OverDefaults(JObject json) => new JObject(DefaultJson).Impose(json);

    private void SetLastSavedData(JObject json, CofferId coffer, CofferVersion version) => Remember(OverDefaults(json), coffer, version);

    /// <param name="json">Whole: a profile that this device has written needs no defaults, and is too large to be copied with each save.</param>
    private void Remember(JObject json, CofferId coffer, CofferVersion version) =>
        remotePlayerProfileStorage.SetState(json, version.Version, coffer.Owner.Value, after: localWrite);

    private void CreateAndSendUpdate(JObject profileToSave)
    {
        if (savingInProcess)
            profileForSaving = profileToSave;
        else if (CreateCofferOperationsForSave(profileToSave) is { Count: > 0 } operations)
            SaveDirect(operations, profileToSave);
        else
            OnSaveCompleted?.Invoke();
    }

    private List<CofferOperation> CreateCofferOperationsForSave(JObject profileToSave)
    {
        var operations = new List<CofferOperation>();
        foreach (var (key, value) in profileToSave)
        {
            if (!JToken.DeepEquals(value, LastKnownRemoteSave[key] ?? DefaultJson[key]))
                operations.Add(new CofferOperation.SetRecord(new SetRecord(converter.JsonToCofferRecord(key, value))));
        }

        // Slices and entries that were left there would bring what the player has lost back on his other devices.
        foreach (var (key, value) in LastKnownRemoteSave)
        {
            if (!profileToSave.ContainsKey(key) && !JToken.DeepEquals(value, DefaultJson[key]) && profileSerializer.IsEntryOfWrittenMember(PlayerProfile!, key))
                operations.Add(new CofferOperation.RemoveRecord(new RemoveRecord(new CofferRecordId(key))));
        }

        return operations;
    }

    private void SaveDirect(List<CofferOperation> operations, JObject profileToSave)
    {
        var request = new UpdateRequest(operations, GetCofferId(), new CofferVersion(remotePlayerProfileStorage.GetLastKnownRemoteSaveVersion()));
        savingInProcess = true;
        client.Update.Update(request, answer => answer.Match(Succeed, failure => Fail(new GenericFailureException(failure))), Fail, ctx: WrittenElsewhere);

        void Succeed(CofferVersion version)
        {
            Remember(profileToSave, request.Target, version);
            if (EndFlight() is { } next)
                CreateAndSendUpdate(next);
            else
                OnSaveCompleted?.Invoke();
        }

        void Fail(Exception failure)
        {
            EndFlight();
            if (failure is GenericFailureException { FailureCode: GenericFailureCode.VersionDiverge })
                LoadRemotePlayerProfile(null, null);
            OnSaveFailed?.Invoke(failure);
        }
    }

    /// <returns>The last that was saved meanwhile.</returns>
    private JObject? EndFlight()
    {
        var next = profileForSaving;
        (savingInProcess, profileForSaving) = (false, null);
        return next;
    }
}
