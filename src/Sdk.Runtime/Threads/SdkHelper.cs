using System;
using System.Threading;
using System.Threading.Tasks;
using Engine;

namespace Vandrel.KZ.Tools;

/// <summary>Marks the object on which the SDK lives, through all scenes. Whatever else needs frames joins it there.</summary>
public sealed class SdkHelper : Component
{
    private static readonly AsyncLocal<CancellationToken> Origin = new();
    private static SdkHelper? current;

    private readonly CancellationTokenSource life = new();

    /// <summary>Raised when the world is over, for whoever keeps something on its behalf.</summary>
    public static event Action? Ended;

    /// <summary>Ends with the SDK on whose behalf the calling thread works: threads and tasks inherit it from whoever starts them.</summary>
    internal static CancellationToken Life => !MainThreadDispatcher.IsMainThread ? Origin.Value : current == null ? default : current.life.Token;

    /// <summary>What builds the SDK on another thread. The world does not end before it has: it would go on building in the next.</summary>
    internal static Task Building { get; set; } = Task.CompletedTask;

    /// <summary>The first step of the SDK's start. There is one such object; a second call finds it.</summary>
    public static SceneObject Create()
    {
        if (current != null)
            return current.SceneObject;
        var helper = new SceneObject("KZHelper");
        World.Current.Scenes.Persist(helper);
        current = helper.AddComponent<SdkHelper>();
        Origin.Value = current.life.Token;
        helper.AddComponent<FrameCallbacks>();
        helper.AddComponent<GlobalRoutineRunner>();
        MainThreadDispatcher.Wake();
        return helper;
    }

    protected override void OnDestroyed()
    {
        current = null;
        Origin.Value = default;
        life.Cancel();
        MainThreadDispatcher.Finish(Building);
        Ended?.Invoke();
    }
}
