using System;
using Engine;
using Rpc;
using Vandrel.KZ.Tools;

namespace Vandrel.KZ.UnifiedSdk;

/// <summary>
/// Counts the time of frames, so it stands still while there are none. <see cref="Elapsed"/> is raised at most once in a frame.
/// </summary>
public sealed class FrameTimer : ITimer, IDisposable
{
    private float currentTime;
    private bool disposed;

    public event Action? Elapsed;

    public bool AutoReset { get; set; }

    public float Interval { get; set; }

    public void Start()
    {
        ObjectDisposedException.ThrowIf(disposed, this);
        currentTime = 0;
        FrameCallbacks.ApplicationUpdate += OnUpdate;
    }

    public void Stop() => FrameCallbacks.ApplicationUpdate -= OnUpdate;

    public void Dispose()
    {
        if (!disposed)
            Stop();
        disposed = true;
    }

    private void OnUpdate(float deltaTime, DateTime reliableUtcNow)
    {
        currentTime += deltaTime;
        if (currentTime < Interval)
            return;
        EngineLog.GuardEach(Elapsed);
        if (AutoReset)
            currentTime -= Interval;
        else
            Stop();
    }
}
