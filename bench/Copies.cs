using System.Collections.Generic;
using System.Numerics;
using BenchmarkDotNet.Attributes;
using Engine;

namespace Bench;

/// <summary>Copies of a template of 30 objects with 90 components, as a dialog with its buttons has them. Aim: 50 µs.</summary>
[MemoryDiagnoser]
[SimpleJob(invocationCount: 128, iterationCount: 50)]
public class Copies
{
    private World world = null!;
    private SceneObject template = null!;

    [GlobalSetup]
    public void Open()
    {
        ContentTypes.Add(typeof(Copies).Assembly);
        world = new World();
        Assets.Add(new OneFile("templates/Dialog.template", Dialog()));
        template = Assets.Load<SceneObject>("Dialog")!;
    }

    [GlobalCleanup]
    public void Close() => world.Dispose();

    [IterationCleanup]
    public void Empty()
    {
        var scene = world.Scenes.Active;
        world.Scenes.Active = world.Scenes.Create("Next");
        world.Scenes.Unload(scene);
    }

    [Benchmark]
    public SceneObject Copy() => EngineObject.Instantiate(template);

    private static string Dialog()
    {
        List<string> lines = ["object Dialog", "  RectTransform", "    size 900 1200"];
        for (var i = 0; i < 29; i++)
        {
            lines.AddRange(
            [
                $"  object Button{i}",
                "    RectTransform",
                "      anchors top",
                $"      position 0 {i * -40}",
                "    SpriteRenderer",
                "      color #FFD560",
                "    Clickable",
                $"      face @Button{i}",
                "      clicked",
                "        - @Dialog.Active no",
            ]);
        }

        return string.Join('\n', lines);
    }
}

public sealed class Clickable : Component
{
    public SpriteRenderer? Face;
    public Vector2 Slack = new(8, 8);
    public float Delay = 0.1f;

    public EventList Clicked { get; } = new();
}
