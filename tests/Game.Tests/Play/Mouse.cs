using Engine;

namespace Game.Tests.Play;

/// <summary>Points at things of the real game, so that whatever lies over them has its say.</summary>
public static class Mouse
{
    public static void PointAt(Slot cell) => PointAt(GameCamera.cam, cell.Transform);

    /// <param name="name">Of an object on the screen.</param>
    public static void PointAt(string name)
    {
        var thing = Find.Object(name)!.Transform;
        PointAt(thing.GetComponentInParent<Canvas>()!.Root.Camera!, thing);
    }

    /// <summary>The next frame sees all of it.</summary>
    public static void Click()
    {
        World.Current.Input.Press(MouseButton.Left);
        World.Current.Input.Release(MouseButton.Left);
    }

    private static void PointAt(Camera camera, Transform thing)
    {
        var place = camera.WorldToScreen(thing.Position);
        World.Current.Input.Move(new(place.X, place.Y));
    }
}
