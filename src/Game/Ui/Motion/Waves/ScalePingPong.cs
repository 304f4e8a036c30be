using System.Numerics;

namespace Game;

/// <summary>Swells and shrinks.</summary>
public sealed class ScalePingPong : PingPong
{
    public float frequency2;
    public float scaleMaxMultiply = 0.05f;

    private Vector3 homeScale;

    protected override void OnStarted()
    {
        base.OnStarted();
        homeScale = Transform.LocalScale;
    }

    protected override void OnFrame() =>
        Transform.LocalScale = homeScale * (1 + (scaleMaxMultiply * (MathF.Sin(Phase) + MathF.Sin(SecondPhase(frequency2)))));
}

/// <summary>Wobbles like a bubble: each axis swells at its own moment.</summary>
public sealed class ScalePingPongBubble : PingPong
{
    public float scaleMaxMultiplyX = 0.05f;
    public float scaleMaxMultiplyY = 0.05f;
    public float scaleMaxMultiplyZ = 0.05f;
    public float YsyncDegrees = 90;
    public float ZsyncDegrees = 120;

    private Vector3 homeScale;

    public float GetScalar(float frequencySync, float max) => 1 + (max * MathF.Sin(float.DegreesToRadians(frequencySync) + Phase));

    protected override void OnStarted()
    {
        base.OnStarted();
        homeScale = Transform.LocalScale;
    }

    protected override void OnFrame() => Transform.LocalScale = homeScale * new Vector3(
        GetScalar(0, scaleMaxMultiplyX), GetScalar(YsyncDegrees, scaleMaxMultiplyY), GetScalar(ZsyncDegrees, scaleMaxMultiplyZ));
}
