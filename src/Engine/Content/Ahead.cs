using System;
using System.Threading;

namespace Engine;

/// <summary>
/// Large content, such as pixels and samples, that another thread reads while the game goes on. Whoever needs it earlier waits
/// for it, or reads it. He also hears of what went wrong.
/// </summary>
public static class Ahead
{
    public static Lazy<T> Read<T>(Func<T> read)
    {
        var coming = new Lazy<T>(read);

        // Where nobody looks and listens, it can wait until somebody asks.
        if (World.IsRunning && World.Current.Platform.Graphics.IsSeen)
            ThreadPool.UnsafeQueueUserWorkItem(Try, coming, preferLocal: false);
        return coming;
    }

    private static void Try<T>(Lazy<T> coming)
    {
        try
        {
            _ = coming.Value;
        }
        catch (Exception)
        {
            // It is thrown again for whoever asks.
        }
    }
}
