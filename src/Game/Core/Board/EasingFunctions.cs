namespace Tessary.Utils;

/// <summary>Curves from 0 to 1.</summary>
public static class EasingFunctions
{
    public static float linear(float t) => t;

    public static float easeInQuad(float t) => t * t;

    public static float easeOutQuad(float t) => t * (2 - t);

    public static float easeInOutQuad(float t) => t < 0.5f ? 2 * t * t : ((4 - (2 * t)) * t) - 1;

    public static float easeInCubic(float t) => t * t * t;

    public static float easeOutCubic(float t) => easeInCubic(t - 1) + 1;

    public static float easeInOutCubic(float t) => t < 0.5f ? 4 * t * t * t : (4 * easeInCubic(t - 1)) + 1;

    public static float easeInQuart(float t) => t * t * t * t;

    public static float easeOutQuart(float t) => 1 - easeInQuart(t - 1);

    public static float easeInOutQuart(float t) => t < 0.5f ? 8 * easeInQuart(t) : 1 - (8 * easeInQuart(t - 1));

    public static float easeInQuint(float t) => t * t * t * t * t;

    public static float easeOutQuint(float t) => easeInQuint(t - 1) + 1;

    public static float easeInOutQuint(float t) => t < 0.5f ? 16 * easeInQuint(t) : (16 * easeInQuint(t - 1)) + 1;
}
