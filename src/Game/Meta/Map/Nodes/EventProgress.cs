namespace Game;

/// <summary>What the map shows of the traveling trader.</summary>
public interface ITraderProgress
{
    int LevelStartCachedCollectedBadges { get; }

    int CollectedBadges { get; }

    int CurrentChestCost { get; }
}

/// <summary>What the map shows of the treasure hunt.</summary>
public interface ITreasureHuntProgress
{
    int TileCount { get; }

    /// <summary>The tiles that have been uncovered.</summary>
    int GetCollected();
}
