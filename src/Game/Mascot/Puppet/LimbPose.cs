using System.Numerics;

namespace Game;

/// <summary>How a limb stands in the puppet's space.</summary>
/// <param name="Joint">Around which it turns, as it is at rest.</param>
/// <param name="Rotation">Turns the pictures on it, and takes them to their places.</param>
/// <param name="Heading">The part of that which turns around the upright. Only this decides what lies before what, or a nod would push the hood into the head.</param>
/// <param name="Size">Of the pictures on it; zero hides them.</param>
/// <param name="Nearness">Lets all of it lie over other limbs.</param>
internal readonly record struct LimbPose(
    Vector3 Joint, Vector3 Position, Quaternion Rotation, Quaternion Heading, Vector3 Stretch, Vector2 Size, float Nearness)
{
    /// <summary>From the place of a part at rest to where the limb has taken it.</summary>
    public Vector3 Of(Vector3 place) => Position + Vector3.Transform((place - Joint) * Stretch, Rotation);

    /// <summary>How far from the viewer a part is drawn.</summary>
    public float DepthOf(Vector3 place, Quaternion view) => Vector3.Transform(Position + Vector3.Transform(place - Joint, Heading), view).Z - Nearness;
}
