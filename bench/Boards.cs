using System.Threading;
using BenchmarkDotNet.Attributes;
using Engine;
using Game;

namespace Bench;

/// <summary>
/// A full board without a window. At rest a frame should allocate nothing and take well under 50 µs; a second of play
/// should take less than 1/300 of a second.
/// </summary>
[InProcess]
[MemoryDiagnoser]
public class Boards
{
    private World world = null!;

    [GlobalSetup]
    public void Open()
    {
        ContentTypes.Add(typeof(Chip).Assembly);
        ContentTypes.Add(typeof(BoardGallery).Assembly);
        world = new World();
        world.Scenes.Load("gallery/board", replace: true);

        // The picture behind the board comes from another thread.
        while (!SessionAssistant.main.IsWaitingForMove)
        {
            Thread.Sleep(1);
            world.Step();
        }
    }

    [GlobalCleanup]
    public void Close() => world.Dispose();

    [IterationSetup(Target = nameof(RestingFrames))]
    public void ComeToRest()
    {
        SessionAssistant.main.isAutoplay = false;
        Step(600);
    }

    [IterationSetup(Target = nameof(SecondsOfPlay))]
    public void Play() => SessionAssistant.main.isAutoplay = true;

    [Benchmark(OperationsPerInvoke = 1000)]
    public void RestingFrames() => Step(1000);

    [Benchmark(OperationsPerInvoke = 20)]
    public void SecondsOfPlay() => Step(1200);

    private void Step(int frames)
    {
        for (var i = 0; i < frames; i++)
            world.Step();
    }
}
