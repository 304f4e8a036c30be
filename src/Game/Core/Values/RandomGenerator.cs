namespace SharedCore;

/// <summary>Chance that remembers its seed, so that what it brought about can be played again.</summary>
public sealed class RandomGenerator
{
    private const int NoSeed = -1;

    public RandomGenerator() => DefaultSeed();

    public RandomGenerator(int seed) => Seed(seed);

    /// <summary>For all that are made without a seed; -1 leaves it to the clock.</summary>
    public static int DEFAULT_SEED { get; set; } = NoSeed;

    public static int LastUsedSeed { get; private set; } = NoSeed;

    public Random Generator { get; set; }

    public float Value => Range(0f, 1f);

    public void DefaultSeed() => Seed(DEFAULT_SEED == NoSeed ? Environment.TickCount / 1000 : DEFAULT_SEED);

    public void Seed(int seed) => Generator = new Random(LastUsedSeed = seed);

    /// <summary>Below the upper bound; the lower one where there is nothing between them.</summary>
    public int Range(int min, int max) => Generator.Next(min, Math.Max(min, max));

    public float Range(float min, float max) => (float)(min + (Generator.NextDouble() * Math.Max(0, max - min)));
}
