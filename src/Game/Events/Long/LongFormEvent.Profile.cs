namespace Game;

/// <summary>What the event keeps in the profile, and how that is merged.</summary>
public sealed partial class LongFormEvent
{
    /// <summary>Each occurrence starts afresh. One that is over leaves the record to its successor.</summary>
    public ProgressData CurrentProgress
    {
        get
        {
            var player = ApiManager.Instance.UserData;
            if (player.LongFormEventProgress is { } progress && (progress.EventId == Id || HasExpired))
                return progress;
            return player.LongFormEventProgress = new ProgressData { EventId = Id };
        }
    }

    /// <summary>The server only knows which threshold was reached anywhere. Those below it count as claimed, once this device has paid its own.</summary>
    public static void MergeProgressData(ProgressData? remote)
    {
        if (remote == null)
            return;
        var local = ApiManager.Instance.UserData.LongFormEventProgress ??= new ProgressData { EventId = remote.EventId };
        if (local.EventId != remote.EventId || local.CurrentThreshold >= remote.CurrentThreshold)
            return;
        local.PendingMergeThreshold = remote.CurrentThreshold;
        ApiManager.Instance.Save();
        if (LimitedTimeEventAssistant.GetFirstActiveEvent(LimitedTimeEventAssistant.EventType.LongFormEvent) is LongFormEvent longEvent)
            longEvent.UpdateCurrentThresholdFromMerge();
    }

    public class ProgressData
    {
        /// <summary>The one that tokens are earned for; after the last, their number.</summary>
        public int CurrentThreshold = -1;

        public int EventId;

        /// <summary>When the time for it runs out; the minimum before the first has begun.</summary>
        [CofferDontSave] public DateTime ResetTime;

        /// <summary>Of the whole event.</summary>
        [CofferDontSave] public int TokenBalance;

        [CofferDontSave] public bool HasSeenAnnouncementPopup;

        /// <summary>The first whose rewards have not been claimed.</summary>
        [CofferDontSave] public int CurrentThresholdUI;

        /// <summary>Time ran out, and the player has not been told yet.</summary>
        [CofferDontSave] public bool HasReset;

        /// <summary>Reached on another device; the event moves there when it can.</summary>
        [CofferDontSave] public int? PendingMergeThreshold;

        [CofferDontSave] public Dictionary<int, int> _goalResetCounts = [];

        /// <summary>How often it was begun.</summary>
        public int GetResetCountForThreshold(int id) => _goalResetCounts.GetOrAdd(id);

        public void IncrementResetCountForThreshold(int id) => _goalResetCounts[id] = GetResetCountForThreshold(id) + 1;
    }
}
