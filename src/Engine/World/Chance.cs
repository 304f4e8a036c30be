using System;

namespace Engine;

/// <summary>A source of random numbers: the shared one for play, a seeded one for what must come out the same again.</summary>
public sealed class Chance(int seed)
{
    private readonly Random random = new(seed);

    public static Chance Shared { get; set; } = new(Environment.TickCount);

    /// <summary>From the lower end up to, but without, the upper one.</summary>
    public int Range(int from, int below) => below <= from ? from : random.Next(from, below);

    /// <summary>Both ends can come up.</summary>
    public float Range(float from, float to) => from + ((to - from) * (random.Next(1 << 24) / (float)((1 << 24) - 1)));

    /// <summary>From 0 to 1.</summary>
    public float Value() => Range(0f, 1f);
}
