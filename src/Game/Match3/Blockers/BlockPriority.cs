namespace Game;

/// <summary>When several blockers are hit at once, the one with the highest priority is hit first.</summary>
public static class BlockPriority
{
    public const int Highest = 5;
    public const int Goo = 4;
    public const int MagicCarpet = 2;
    public const int Mirror = 2;
    public const int Chest = 2;
    public const int CrystalBall = 2;
    public const int Dragon = 2;
    public const int FlowerBed = 2;
    public const int Obstacle = 2;
    public const int Runestone = 2;
    public const int SEGF = 2;
    public const int Torch = 2;
    public const int Net = 2;
    public const int Multiplier = 2;
    public const int Jar = 1;
    public const int BeanPlot = 0;
    public const int BubblePool = 0;
    public const int Lowest = 0;
}
