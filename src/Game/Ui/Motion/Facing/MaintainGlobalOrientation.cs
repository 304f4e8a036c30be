using System.Numerics;

namespace Game;

/// <summary>Stays turned as it began, however its parents turn.</summary>
public sealed class MaintainGlobalOrientation : Component
{
    private Quaternion LookTo;

    protected override void OnStarted() => LookTo = Transform.Rotation;

    protected override void OnFrame() => Transform.Rotation = LookTo;
}
