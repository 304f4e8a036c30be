using Engine;

namespace Game.Tests.Ui;

/// <summary>The scene in which every screen of the game can be opened.</summary>
public abstract class GalleryTest : GameTest
{
    protected GalleryTest()
        : base(withGameContent: true)
    {
        World.Scenes.Load("gallery/dialogs", replace: true);
        Step(60);
    }

    protected static string TextOf(string path) => Find.Object(path)!.GetComponent<Text>()!.Value;

    /// <summary>Does what a click does, however short ago the last one was.</summary>
    protected void Press(string button)
    {
        Find.Object(button)!.GetComponent<FrameGatedButton>()!.InvokeButton();
        Step(60);
    }
}
