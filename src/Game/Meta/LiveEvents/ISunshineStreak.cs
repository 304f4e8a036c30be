using System;
using System.Collections.Generic;
using SharedCore;

namespace Game;

/// <summary>The event in which wins in a row earn boosters. A service of this type is there while it runs.</summary>
public interface ISunshineStreak
{
    static ISunshineStreak? Active => ServiceLocator.Has<ISunshineStreak>() ? ServiceLocator.Get<ISunshineStreak>() : null;

    /// <summary>In universal time.</summary>
    DateTime EndDate { get; }

    /// <summary>The wins in a row that the player has been shown.</summary>
    int GetCollectedVisual();

    /// <summary>What the streak adds to the next level.</summary>
    IReadOnlyList<RewardData> GetCurrentRewards();
}
