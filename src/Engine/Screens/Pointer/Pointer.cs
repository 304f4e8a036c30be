using System.Numerics;

namespace Engine;

/// <summary>How the pointer stands to the screens.</summary>
public static class Pointer
{
    /// <summary>The pointer is over something of the screens, which keeps it from what lies behind.</summary>
    public static bool IsOverScreens => WouldBeOverScreens(World.Current.Input.Pointer);

    /// <summary>What lies right below the pointer, if anything does.</summary>
    public static SceneObject? Target => Tracker.FindGraphic() is Graphic graphic ? graphic.SceneObject : null;

    private static PointerTracker Tracker => World.Current.Pointer;

    /// <summary>What <see cref="IsOverScreens"/> would say at another place of the screen.</summary>
    public static bool WouldBeOverScreens(Vector2 place) => HitTest.Find(place).Graphic is Graphic { IsBackdrop: false };
}
