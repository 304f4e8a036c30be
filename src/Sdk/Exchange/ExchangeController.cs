using System;
using System.Collections.Generic;
using Net.Vandrel.Services.Coffer;
using Net.Vandrel.Services.Markwell;
using Net.Vandrel.Services.Shared;
using Rpc;
using Vandrel.KZ.Core;
using Vandrel.KZ.Mediator.Controller;
using Vandrel.KZ.Mediator.Utils;
using Vandrel.KZ.Tools;
using static Vandrel.KZ.TransportFactory.TransportContexts;

namespace Vandrel.KZ.Mediator.Exchange;

/// <summary>
/// Small values that one player leaves for another. Changes wait in a queue that outlives the run and go out one by one;
/// their callers hear of the first try only.
/// </summary>
public sealed class ExchangeController : ControllerWithDeferredSave<ExchangeControllerState>
{
    private readonly ExchangeServiceClient client;
    private readonly ExchangeScope scope = new ExchangeScope.SpecificApp(new AppId(settings!.AppId));
    private readonly DeferredCall deferredCall = new();
    private readonly Dictionary<BaseExchangeQueueRequest, (Action? OnSuccess, Action<Exception>? OnFail)> callbacks = [];
    private BaseExchangeQueueRequest? currentExchange;
    private bool queueStarted;

    public ExchangeController(ExchangeServiceClient client) : base(KZPath.User.ExchangesQueue)
    {
        this.client = client;
        Load(new ExchangeControllerState(), isLoggingError: false);
        State!.ExchangesQueue.RemoveAll(request => request == null);
    }

    public void StartExchangeQueue()
    {
        if (queueStarted)
        {
            KZDebug.AppFlow.LogError("ExchangeController:: Queue already started.");
            return;
        }

        queueStarted = true;
        TryToSendNextExchange();
    }

    public void PutToExchange(Guid author, Guid target, string group, string key, Dictionary<string, string> data, Action? onSuccess, Action<Exception>? onFail) =>
        Enqueue(new PutExchangeQueueRequest(GetExchangeId(author, target, key, group), new ExchangeValue(new(data))), onSuccess, onFail);

    public void DeleteExchange(List<ExchangeIdentifier>? ids, Action? onSuccess, Action<Exception>? onFail)
    {
        if (ids == null)
            onFail?.Invoke(new ArgumentNullException(nameof(ids)));
        else if (ids.Count == 0)
            onSuccess?.Invoke();
        else
            Enqueue(new DeleteExchangesQueueRequest(ids.ConvertAll(id => GetExchangeId(id.Author, id.Target, id.Key, id.Group))), onSuccess, onFail);
    }

    /// <summary>Goes past the queue, and is tried once.</summary>
    public void GetExchange(Guid targetUser, string context, Action<List<IdentifiedExchangeValue>>? onSuccess, Action<Exception>? onFail) => client.GetValues(
        new IdentityId(targetUser),
        scope,
        new ExchangeContextId(context),
        answer => answer.Match(values => onSuccess?.Invoke(values), failure => onFail?.Invoke(new GenericFailureException(failure))),
        failure => onFail?.Invoke(failure),
        ctx: TransportContextJwtFailOnAuth);

    public ExchangeId GetExchangeId(Guid author, Guid target, string key, string group) =>
        new(new IdentityId(author), scope, new ExchangeValueName(key), new IdentityId(target), new ExchangeContextId(group));

    protected override ExchangeControllerState Snapshot() => new() { ExchangesQueue = [.. State!.ExchangesQueue] };

    private void Enqueue(BaseExchangeQueueRequest request, Action? onSuccess, Action<Exception>? onFail)
    {
        callbacks[request] = (onSuccess, onFail);
        State!.ExchangesQueue.Add(request);
        Save();
        TryToSendNextExchange();
    }

    private void TryToSendNextExchange()
    {
        if (!queueStarted || currentExchange != null || State!.ExchangesQueue.Count == 0)
            return;
        currentExchange = State.ExchangesQueue[0];
        if (currentExchange is PutExchangeQueueRequest put)
            client.SetValue(put.Id, put.Value, OnAnswer, OnNoAnswer, ctx: TransportContextJwtFailOnAuth);
        else if (currentExchange is DeleteExchangesQueueRequest delete)
            client.DestroyValues(delete.Ids, OnAnswer, OnNoAnswer, ctx: TransportContextJwtFailOnAuth);
    }

    private void OnAnswer<T>(Either<GenericFailure, T> answer) =>
        answer.Match(_ => OnSendSuccess(), failure => OnSendFail(new GenericFailureException(failure), isRefused: true));

    /// <summary>Also when the login was refused, which says nothing about this request.</summary>
    private void OnNoAnswer(Exception failure) => OnSendFail(failure, isRefused: false);

    private void OnSendSuccess()
    {
        Dequeue();
        if (callbacks.Remove(currentExchange!, out var caller))
            SafeCallback.Call(caller.OnSuccess);
        GoOn();
    }

    private void OnSendFail(Exception failure, bool isRefused)
    {
        if (isRefused)
            Dequeue();
        if (callbacks.Remove(currentExchange!, out var caller))
            SafeCallback.Call(caller.OnFail, failure);
        if (isRefused)
            GoOn();
        else
            deferredCall.Call(GoOn);
    }

    private void Dequeue()
    {
        deferredCall.Reset();
        State!.ExchangesQueue.Remove(currentExchange!);
        Save();
    }

    private void GoOn()
    {
        currentExchange = null;
        TryToSendNextExchange();
    }
}
