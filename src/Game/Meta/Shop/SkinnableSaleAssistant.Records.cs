using System;
using System.Collections.Generic;

namespace Game;

/// <summary>What sales keep in the profile.</summary>
public partial class SkinnableSaleAssistant
{
    /// <summary>When a sale was last set off, and how far the player had come then.</summary>
    public class TriggerSaleHistory
    {
        public int ConfigId = -1;
        public int EventId = -1;
        public int TimesTriggered;

        /// <summary>Local time; the other two are in UTC.</summary>
        public DateTime EndTime;

        public int LevelPassCountCached;
        public int TalePassCached;
        public int TaleChapterPassCached;
        public DateTime TriggerTime;
        public DateTime PurchasedTime;
        public string? CategoryMaxActivePath;
    }
}
