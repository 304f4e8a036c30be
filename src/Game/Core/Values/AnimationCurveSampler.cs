using System;
using Engine;

namespace Game;

/// <summary>
/// Random numbers that come up as often as a designer has drawn: the higher the curve, the likelier the times below it.
/// </summary>
public sealed class AnimationCurveSampler
{
    private readonly float start;
    private readonly float step;

    /// <summary>How much of the area lies before each step.</summary>
    private readonly float[] areas;

    public AnimationCurveSampler(Curve curve, int integrationSteps)
    {
        start = curve.Keys[0].Time;
        step = (curve.Duration - start) / integrationSteps;
        areas = new float[integrationSteps + 1];
        for (var i = 1; i < areas.Length; i++)
            areas[i] = areas[i - 1] + ((curve.Evaluate(start + (step * (i - 1))) + curve.Evaluate(start + (step * i))) * step / 2);
    }

    public float Sample() => TransformUnit(Chance.Shared.Value());

    /// <summary>The time before which that part of the area lies.</summary>
    /// <param name="unitValue">From 0 to 1.</param>
    public float TransformUnit(float unitValue)
    {
        var area = areas[^1] * unitValue;
        var next = Math.Clamp(Array.FindIndex(areas, reached => reached >= area), 1, areas.Length - 1);
        var part = areas[next] - areas[next - 1];
        return start + (step * (next - 1 + (part > 0 ? (area - areas[next - 1]) / part : 0)));
    }
}
