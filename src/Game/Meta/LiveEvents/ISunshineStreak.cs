using System;
using System.Collections.Generic;

namespace Game;

/// <summary>The event in which wins in a row earn boosters.</summary>
public interface ISunshineStreak
{
    static ISunshineStreak? Active =>
        LimitedTimeEventAssistant.GetFirstActiveEvent(LimitedTimeEventAssistant.EventType.SunshineStreak) as ISunshineStreak;

    /// <summary>In universal time.</summary>
    DateTime EndDate { get; }

    /// <summary>The wins in a row that the player has been shown.</summary>
    int GetCollectedVisual();

    /// <summary>What the streak adds to the next level.</summary>
    IReadOnlyList<RewardData> GetCurrentRewards();
}
