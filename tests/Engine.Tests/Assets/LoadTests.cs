using System.Threading;

namespace Engine.Tests.Assets;

public class LoadTests() : ContentTest(new SeenPlatform())
{
    [Fact]
    public void LargeAsyncLoadIsSpreadOverFramesUnlessLoadedSynchronously()
    {
        Write(("templates/Bed.template", "object Bed\n  Sleeper\n    Nap 1\n  Sleeper\n    Nap 2\n  Sleeper\n    Nap 3\n"));
        var load = Engine.Assets.LoadAsync<SceneObject>("Bed");
        StepUntil(static () => Sleeper.Naps > 0);
        Assert.Equal((1, false, null), (Sleeper.Naps, load.IsDone, load.Result));

        var bed = Engine.Assets.Load<SceneObject>("Bed");
        Assert.Equal(3, Sleeper.Naps);
        StepUntil(() => load.IsDone);
        Assert.Same(bed, load.Result);
    }

    private sealed class Sleeper : Component
    {
        public static int Naps { get; private set; }

        public int Nap
        {
            get;
            set
            {
                // Longer than a frame has to spare.
                Thread.Sleep(20);
                field = value;
                Naps++;
            }
        }
    }
}
