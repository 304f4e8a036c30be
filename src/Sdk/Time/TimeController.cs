using System;
using System.Collections.Generic;
using Engine;
using Net.Vandrel.Appstatus;
using Rpc.Transport;
using Vandrel.KZ.Core.Utils;
using Vandrel.KZ.Mediator.Controller;
using Vandrel.KZ.Tools;

namespace Vandrel.KZ.Mediator;

/// <summary>Asks the backend for the time and sets the clock by it. After a failure it asks the next server.</summary>
public sealed class TimeController(IReadOnlyList<AppStatusServiceClient> clients, IndependentClock independentClock)
    : BaseController(typeof(KZTime))
{
    private bool previousRequestWasFailed;
    private int currentClientIndex;

    public bool IsCheater => IndependentClock.IsCheater;

    public DateTime ReliableUtcNow => IndependentClock.ReliableUtcTime;

    public TimeSpan UtcOffset => TimeUtils.UtcOffset;

    /// <param name="timeout">In seconds.</param>
    public void GetServerTime(Action<DateTime>? onSuccess, Action<Exception>? onFail, int? timeout = null)
    {
        if (clients.Count == 0)
            throw new IndexOutOfRangeException("There is no AppStatus clients.");
        if (previousRequestWasFailed)
            currentClientIndex = (currentClientIndex + 1) % clients.Count;
        previousRequestWasFailed = false;

        var context = new ClientTransportContext(ClientTransportContext.AuthMethod.NoAuth, failOnAuthError: true, customTimeout: timeout);
        clients[currentClientIndex].Time(Succeed, Fail, ctx: context);

        void Succeed(TimeResponse answer)
        {
            var time = answer.ServiceTime.InUtc();
            independentClock.SetServerTime(time);
            onSuccess?.Invoke(time);
        }

        void Fail(Exception failure)
        {
            previousRequestWasFailed = true;
            onFail?.Invoke(failure);
        }
    }
}
