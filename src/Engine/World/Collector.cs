using System;
using System.Runtime;

namespace Engine;

/// <summary>
/// Keeps the garbage collector out of frames that have enough to do. Pausing and resuming both take most of a frame, so let them fall
/// where nothing moves. Without a window nobody would notice, and nothing happens.
/// </summary>
public static class Collector
{
    /// <summary>Looks through the memory now, and not again until <see cref="Resume"/>, or until this much more is in use.</summary>
    public static void Pause(int megabytes)
    {
        if (World.Current.Platform.Graphics.IsSeen && GCSettings.LatencyMode != GCLatencyMode.NoGCRegion)
            GC.TryStartNoGCRegion((long)megabytes << 20);
    }

    /// <summary>Sorts out what has come together since.</summary>
    public static void Resume()
    {
        if (GCSettings.LatencyMode != GCLatencyMode.NoGCRegion)
            return;
        try
        {
            GC.EndNoGCRegion();
            GC.Collect(generation: 1);
        }
        catch (InvalidOperationException)
        {
            // Another thread has used up the rest in this moment, and all is sorted out.
        }
    }
}
