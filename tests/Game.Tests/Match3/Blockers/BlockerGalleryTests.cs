using System.Linq;
using Engine;
using Game.Tests.Ui;

namespace Game.Tests.Match3.Blockers;

public class BlockerGalleryTests() : GalleryTest("blockers")
{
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
            for (var frame = 0; frame < 3000 && (session.swapEvent < 4 || session.Held != default); frame++)
                Step();
            Assert.Equal((kind, 4, default), (kind, session.swapEvent, session.Held));
            Press("Back");
        }
    }
}
