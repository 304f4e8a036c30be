using System;

namespace Rpc;

/// <summary>Tells when an interval has passed, on the main thread.</summary>
public interface ITimer
{
    event Action? Elapsed;

    /// <summary>Goes on after the first interval.</summary>
    bool AutoReset { get; set; }

    /// <summary>In seconds.</summary>
    float Interval { get; set; }

    void Start();
    void Stop();
}
