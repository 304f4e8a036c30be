using System;

namespace SharedCore;

/// <summary>Blends between two values along a power curve, and small helpers for numbers.</summary>
public static class MathExtensions
{
    /// <summary>Starts slowly for a strength above 1.</summary>
    public static float MixIn(float start, float end, float percent, float strength) =>
        start + ((end - start) * Power(percent, strength));

    /// <summary>Arrives slowly for a strength above 1.</summary>
    public static float MixOut(float start, float end, float percent, float strength) =>
        start + ((end - start) * (1 - Power(1 - percent, strength)));

    public static float Mix(float start, float end, float percent, float strength) => MixIn(start, end, percent, strength);

    public static float MixInOut(float start, float end, float percent, float strength)
    {
        var middle = start + ((end - start) * 0.5f);
        return percent < 0.5f
            ? MixIn(start, middle, 2 * percent, strength)
            : MixOut(middle, end, 2 * (percent - 0.5f), strength);
    }

    /// <summary>Raises the upper bound to the lower one where it is below it.</summary>
    public static void ClampMaxToMin<T>(T min, ref T max) where T : IComparable<T>
    {
        if (min.CompareTo(max) > 0)
            max = min;
    }

    public static void ConditionalMinMaxSwap<T>(ref T min, ref T max) where T : IComparable<T>
    {
        if (min.CompareTo(max) > 0)
            (min, max) = (max, min);
    }

    /// <summary>The nearest price that ends in 99 hundredths, but never below nothing.</summary>
    public static decimal RoundTo99(decimal value)
    {
        var whole = decimal.Truncate(value);
        return Math.Max(0, value - whole < 0.50m ? whole - 0.01m : whole + 0.99m);
    }

    private static float Power(float value, float exponent) => (float)Math.Pow(value, exponent);
}
