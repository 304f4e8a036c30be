using Game;

namespace GH;

/// <summary>The settings of the game. Each topic has a file of its own.</summary>
public partial class Config : MonoSingleton<Config>
{
    public BonusBarPercentage bonusBarFillPercentages = new();

    public ItemPriceData itemPrices = new();

    /// <summary>What a move is worth that is left at a win.</summary>
    public int extraMovePoint = 1000;

    public VideoPlacement outOfMovesVideo = new();
}

/// <summary>How many percent of the bonus bar each kind of match fills, and what comes on top.</summary>
public class BonusBarPercentage
{
    public int match3;
    public int match4;
    public int matchTL;
    public int match5;

    /// <summary>For each match of a cascade.</summary>
    public int cascade;

    /// <summary>For the third move in a row with the same colour.</summary>
    public int charmStreak;
}

/// <summary>What things cost in gold.</summary>
public class ItemPriceData
{
    /// <summary>All lives at once.</summary>
    public int life_refill;
}

/// <summary>From which level on a video is offered in some place, and for what.</summary>
public class VideoPlacement
{
    public bool enabled;
    public int level_unlock;
    public RewardType rewardType;
    public int rewardAmount;
}
