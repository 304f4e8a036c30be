using System;
using System.Threading;

namespace Engine;

/// <summary>
/// Large content, such as pixels and samples, that another thread reads while the game goes on. Whoever needs it earlier waits
/// for it, or reads it.
/// </summary>
internal static class Ahead
{
    public static Lazy<T> Read<T>(Func<T> read)
    {
        var coming = new Lazy<T>(read);

        // Where nobody looks and listens, it can wait until somebody asks.
        if (World.IsRunning && World.Current.Platform.Graphics.IsSeen)
            ThreadPool.UnsafeQueueUserWorkItem(static coming => _ = coming.Value, coming, preferLocal: false);
        return coming;
    }
}
