using System.Numerics;

namespace Game;

/// <summary>Puts things over each other in the world, whatever their pivots and parents are.</summary>
public static partial class EngineExtension
{
    public static Vector2 Middle(this Transform self) =>
        self is RectTransform rect ? rect.WorldRect.Center : new Vector2(self.Position.X, self.Position.Y);

    public static void CenterOn(this Transform self, Vector2 place) => self.Position += new Vector3(place - self.Middle(), 0);

    public static void Cover(this RectTransform self, Rect worldRect)
    {
        self.SetSize(worldRect.Size / new Vector2(self.WorldScale.X, self.WorldScale.Y));
        self.CenterOn(worldRect.Center);
    }
}
