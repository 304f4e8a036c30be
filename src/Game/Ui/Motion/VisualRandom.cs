namespace Game;

/// <summary>Random numbers for visual effects. Their own source keeps them from using up the numbers that decide a level.</summary>
internal static class VisualRandom
{
    private static readonly Chance Source = new(Environment.TickCount);

    public static float Range(float from, float to) => Source.Range(from, to);

    public static int Below(int count) => Source.Range(0, count);
}
