using System.Numerics;

namespace Game;

/// <summary>Keeps two objects as far apart as they began.</summary>
public sealed class FollowObject : Component
{
    public bool followX = true;
    public bool followY = true;
    public bool followZ = true;

    /// <summary>Off, the other one follows this.</summary>
    public bool followOtherObject = true;

    public bool ignoreStartOffset;
    public Transform? otherObject;

    private Vector3 offset;

    private (Transform Leader, Transform Follower) Roles => followOtherObject ? (otherObject!, Transform) : (Transform, otherObject!);

    protected override void OnStarted()
    {
        if (otherObject == null)
            Log.Error("FollowObject null not setup, object=" + Name);
        else
            offset = Roles.Follower.Position - Roles.Leader.Position;
    }

    protected override void OnLateFrame()
    {
        if (otherObject == null)
            return;
        var (leader, follower) = Roles;

        // An axis that does not follow gets no offset either: it would run away by that much in every frame.
        var (wanted, own) = (leader.Position + (ignoreStartOffset ? Vector3.Zero : offset), follower.Position);
        follower.Position = new Vector3(followX ? wanted.X : own.X, followY ? wanted.Y : own.Y, followZ ? wanted.Z : own.Z);
    }
}
