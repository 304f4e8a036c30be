using System.Collections.Generic;

namespace Game;

/// <summary>What the map shows of an event that collects something, in intervals with a reward each.</summary>
public interface IChallengeProgress
{
    int CurrentIntervalSize { get; }

    /// <summary>It runs, is not completed, and something has been collected or still can be.</summary>
    bool IsStillPending { get; }

    /// <summary>What had been collected when the present interval began.</summary>
    int IntervalStart => GetCurrentIntervalID() is > 0 and var interval ? GetIntervalThresholds()[interval - 1] : 0;

    int CollectedInInterval => GetCollected() - IntervalStart;

    int GetCollected();

    int GetCurrentIntervalID();

    /// <summary>The running sums of the intervals' sizes.</summary>
    List<int> GetIntervalThresholds();
}

/// <summary>The same for the bracelet, whose intervals each ask for another charm.</summary>
public interface ICharmBraceletProgress : IChallengeProgress
{
    const string Updated = "CharmBracelet.Updated";
    const string Started = "CharmBraceletStarted";

    /// <summary>"piece_bean" and the like; none behind the last interval.</summary>
    string? CurrentCharmKey { get; }
}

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
