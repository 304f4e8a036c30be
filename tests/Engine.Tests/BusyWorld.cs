using System.Threading;

namespace Engine.Tests;

/// <summary>Takes half of every frame. On a <see cref="SeenPlatform"/> no time is left then for work that can wait.</summary>
internal sealed class Busy : Component
{
    protected override void OnFrame() => Thread.Sleep(8);
}

/// <summary>Has a window, as far as the world can tell.</summary>
public sealed class SeenPlatform : Engine.Platform
{
    public SeenPlatform() => Graphics = new NoGraphics { IsSeen = true };
}
