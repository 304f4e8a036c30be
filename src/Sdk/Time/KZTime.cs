using System;
using Engine;

namespace Vandrel.KZ;

/// <summary>The server's clock. Until the SDK talks to a server, the clock of this machine answers for it.</summary>
public static class KZTime
{
    public delegate void Question(int timeout, Action<DateTime> onSuccess, Action<Exception> onFail);

    /// <summary>Who is asked. Answers may come at any time and on any thread.</summary>
    public static Question Source { get; set; } = static (_, onSuccess, _) => onSuccess(WallClock.UtcNow);

    /// <param name="timeout">In seconds.</param>
    /// <param name="onFail">Exactly one of the two hears of the end.</param>
    public static void GetServerTime(int timeout, Action<DateTime> onSuccess, Action<Exception> onFail) =>
        Source(timeout, onSuccess, onFail);
}
