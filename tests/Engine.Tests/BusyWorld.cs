using System;
using System.Threading;

namespace Engine.Tests;

/// <summary>Takes half of every frame. On a <see cref="SeenPlatform"/> no time is left then for work that can wait.</summary>
internal sealed class Busy : Component
{
    protected override void OnFrame() => Thread.Sleep(8);
}

/// <summary>Has a window, as far as the world can tell.</summary>
public sealed class SeenPlatform : Engine.Platform, IGraphics
{
    public override IGraphics Graphics => this;

    public void Draw(in CameraPass pass, Painter painter) { }

    public void Read(Texture texture, Span<byte> pixels) { }

    public void Free(Texture texture) { }
}
