using System;
using Rpc.Transport;

namespace Vandrel.KZ.Mediator.Tallyhouse;

/// <summary>Every call ends, also one whose answer says nothing: the queue and somebody's spinner wait for it.</summary>
internal static class LedgerAnswers
{
    public static void Fail(Action<Exception>? onFail, Exception? failure) => onFail?.Invoke(failure ?? new TransportMarshallingException("The ledger's answer is empty."));
}
