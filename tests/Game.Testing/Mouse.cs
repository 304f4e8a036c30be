using System.Numerics;
using Engine;

namespace Game.Tests;

/// <summary>Points at things of the real game, so that whatever lies over them has its say.</summary>
public static class Mouse
{
    public static void PointAt(Slot cell) => World.Current.Input.Move(PlaceOf(cell));

    /// <param name="name">Of an object on the screen.</param>
    public static void PointAt(string name) => World.Current.Input.Move(PlaceOf(Find.Object(name)!.Transform));

    /// <summary>The next frame sees all of it.</summary>
    public static void Click()
    {
        World.Current.Input.Press(MouseButton.Left);
        World.Current.Input.Release(MouseButton.Left);
    }

    public static Vector2 PlaceOf(Slot cell) => PlaceOf(GameCamera.cam, cell.Transform.Position);

    /// <summary>Its middle. The place of what grows to one side is its edge.</summary>
    public static Vector2 PlaceOf(Transform onScreen) => PlaceOf(
        onScreen.GetComponentInParent<Canvas>()!.Root.Camera!,
        onScreen is RectTransform rect ? Vector3.Transform(new Vector3(rect.Rect.Center, 0), rect.LocalToWorld) : onScreen.Position);

    private static Vector2 PlaceOf(Camera camera, Vector3 place) => camera.WorldToScreen(place).AsVector2();
}
