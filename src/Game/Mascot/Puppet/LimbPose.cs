using System.Numerics;

namespace Game;

/// <summary>How a limb stands in the puppet's space.</summary>
/// <param name="Joint">Around which it turns, as it is at rest.</param>
/// <param name="Size">Of the pictures on it; zero hides them.</param>
/// <param name="Nearness">Lets all of it lie over other limbs.</param>
internal readonly record struct LimbPose(Vector3 Joint, Vector3 Position, Quaternion Rotation, Vector3 Stretch, Vector2 Size, float Nearness)
{
    /// <summary>From the place of a part at rest to where the limb has taken it.</summary>
    public Vector3 Of(Vector3 place) => Position + Vector3.Transform((place - Joint) * Stretch, Rotation);
}
