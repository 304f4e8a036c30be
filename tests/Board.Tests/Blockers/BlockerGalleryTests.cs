using System.Linq;
using Engine;

namespace Game.Tests.Match3.Blockers;

public class BlockerGalleryTests() : GalleryTest("blockers")
{
    /// <summary>In frames. Enchanted pieces keep a lucky cascade going for two minutes, and only one that never ends is a fault.</summary>
    private const int Patience = 60_000;

    [Fact]
    public void EachKindOpensAloneAndTakesItsHits()
    {
        var kinds = Find.Object("Menu")!.GetComponentsInChildren<FrameGatedButton>().Select(static button => button.Name).ToList();
        Assert.NotEmpty(kinds);
        var session = SessionAssistant.main;
        foreach (var kind in kinds)
        {
            Press(kind);
            Assert.Equal(0, session.swapEvent);
            for (var frame = 0; frame < Patience && (session.swapEvent < 4 || session.Held != default); frame++)
                Step();
            Assert.Equal((kind, 4, default), (kind, session.swapEvent, session.Held));
            Press("Back");
        }
    }
}
