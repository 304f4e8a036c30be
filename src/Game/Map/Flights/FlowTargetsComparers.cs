using System.Numerics;

namespace Game;

/// <summary>Puts targets in order from left to right. A missing one is equal to all, so sort with something that is stable.</summary>
public sealed class FlowTargetsLinearComparer : IComparer<IPostLevelFlowStarTarget?>
{
    public int Compare(IPostLevelFlowStarTarget? x, IPostLevelFlowStarTarget? y) =>
        x == null || y == null ? 0 : x.GetTargetPosition().X.CompareTo(y.GetTargetPosition().X);
}

/// <summary>The same counter-clockwise around a point, beginning straight below it.</summary>
public sealed class FlowTargetsRadialComparer(Vector3 origin) : IComparer<IPostLevelFlowStarTarget?>
{
    /// <summary>Degrees from straight up, counter-clockwise, below 360.</summary>
    public static float CalculateAngle(Vector3 from, Vector3 to) => (float.RadiansToDegrees(MathF.Atan2(from.X - to.X, to.Y - from.Y)) + 360) % 360;

    public int Compare(IPostLevelFlowStarTarget? x, IPostLevelFlowStarTarget? y) =>
        x == null || y == null ? 0 : CalculateAngle(x.GetTargetPosition(), origin).CompareTo(CalculateAngle(y.GetTargetPosition(), origin));
}
