using Engine;

namespace Game.Tests;

/// <summary>A scene of the gallery; unless the test names another, the one in which every screen of the game can be opened.</summary>
public abstract class GalleryTest : GameTest
{
    protected GalleryTest(string scene = "dialogs")
        : base(withGameContent: true)
    {
        World.Scenes.Load("gallery/" + scene, replace: true);
        Step(60);
    }

    /// <summary>If several objects have this name, a visible one comes first.</summary>
    protected static T Part<T>(string path) where T : class =>
        Find.Object(path, includeInactive: Find.Object(path) == null)!.GetComponent<T>()!;

    protected static string TextOf(string path) => Find.Object(path)!.GetComponent<Text>()!.Value;

    /// <summary>Does what a click does, even right after another one.</summary>
    protected void Press(string button)
    {
        Find.Object(button)!.GetComponent<FrameGatedButton>()!.InvokeButton();
        Step(60);
    }

    /// <summary>Presses buttons with the pointer, as players do. Each press takes a tenth of a second.</summary>
    protected void Touch(params string[] buttons)
    {
        foreach (var button in buttons)
            Touch(Find.Object(button)!.GetComponent<Control>()!);
    }

    protected void Touch(Control control)
    {
        var seen = control.GetComponentInParent<Canvas>()!.Root.Camera!.WorldToScreen(control.Transform.Position);
        World.Input.Move(new(seen.X, seen.Y));
        World.Input.Press(MouseButton.Left);
        Step();
        World.Input.Release(MouseButton.Left);
        Step(5);
    }

    protected void Type(Key key)
    {
        World.Input.Press(key);
        Step();
        World.Input.Release(key);
        Step(5);
    }
}
