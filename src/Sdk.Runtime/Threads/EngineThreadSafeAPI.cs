using Engine;

namespace Vandrel.KZ.Tools;

/// <summary>Engine services for other threads, which wait for the main thread to answer.</summary>
public static class EngineThreadSafeAPI
{
    public static T? ResourceLoad<T>(string path) where T : Asset =>
        MainThreadDispatcher.GetFromMainThread(() => Assets.Load<T>(path));
}
