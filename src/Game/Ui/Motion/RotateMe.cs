using System.Numerics;

namespace Game;

public sealed class RotateMe : Component
{
    /// <summary>Degrees in a second.</summary>
    public float spin = 5;

    public Vector3 axis = Vector3.UnitZ;

    protected override void OnFrame() => Transform.TurnBy(axis * spin * Time.Delta);
}
