using System;
using System.Threading.Tasks;

namespace Engine;

/// <summary>
/// A scene on its way in. It is built in the background and between frames, so that what plays meanwhile goes on moving;
/// its objects come into play together.
/// </summary>
public sealed class SceneLoad : IOperation
{
    private const float Waiting = 0.9f;

    /// <summary>Half of a frame; the rest is for those who play meanwhile.</summary>
    private static readonly TimeSpan Slice = TimeSpan.FromMilliseconds(8);

    private readonly SceneBuilder? builder;
    private readonly Func<SceneBuilder, Scene> enter;
    private readonly Task? reading;
    private bool isBuilt;

    internal SceneLoad(SceneBuilder? builder, Func<SceneBuilder, Scene> enter)
    {
        this.builder = builder;
        this.enter = enter;
        if (builder == null)
            return;
        reading = Background.Watch(Task.Run(builder.Read));
        MainThread.Post(Advance);
    }

    public bool IsDone => builder == null || Scene != null;

    /// <summary>From 0 to 1; it stands at 0.9 while <see cref="AllowsActivation"/> holds the scene back.</summary>
    public float Progress => IsDone ? 1 : builder!.Progress * Waiting;

    /// <summary>Whether the scene may come into play as soon as it is ready.</summary>
    public bool AllowsActivation { get; set; } = true;

    /// <summary>Null until the scene is in play, and when there is none of that name.</summary>
    public Scene? Scene { get; private set; }

    private void Advance()
    {
        // Coming into play is a frame's work of its own.
        if (isBuilt && AllowsActivation)
        {
            Scene = enter(builder!);
            return;
        }

        isBuilt = isBuilt || (reading!.IsCompleted && builder!.Build(Slice));
        MainThread.Post(Advance);
    }
}
