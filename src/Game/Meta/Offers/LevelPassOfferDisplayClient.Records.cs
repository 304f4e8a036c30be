using System;

namespace Game;

/// <summary>The offers that follow a win.</summary>
public partial class LevelPassOfferDisplayClient
{
    /// <summary>When an offer was last shown and taken. Times are in UTC.</summary>
    public class CooldownCofferData
    {
        public int LastLevelPurchased = -1;
        public int LastLevelShown = -1;
        public DateTime LastPurchaseTime;
        public DateTime LastShownTime;
    }

    public partial class OfferData
    {
        public enum CostType
        {
            unknown = -1,
            gold,
            cherry,
            video,
            free,
            free_level_reward,
        }
    }
}
