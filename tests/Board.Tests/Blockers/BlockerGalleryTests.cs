using System.Linq;
using Engine;

namespace Game.Tests.Match3.Blockers;

public class BlockerGalleryTests() : GalleryTest("blockers")
{
    /// <summary>With luck, enchanted pieces keep a cascade going for two minutes. Only a cascade that never ends is a fault.</summary>
    private const int MaxFrames = 60_000;

    [Fact]
    public void EachBlockersBoardOpensAndComesToRestAfterFourTurns()
    {
        var kinds = Find.Object("Menu")!.GetComponentsInChildren<FrameGatedButton>().Select(static button => button.Name).ToList();
        Assert.NotEmpty(kinds);
        var session = SessionAssistant.main;
        foreach (var kind in kinds)
        {
            Press(kind);
            Assert.Equal(0, session.swapEvent);
            for (var frame = 0; frame < MaxFrames && (session.swapEvent < 4 || session.Held != default); frame++)
                Step();
            Assert.Equal((kind, 4, default), (kind, session.swapEvent, session.Held));
            Press("Back");
        }
    }
}
