namespace Game;

/// <summary>What the long event keeps in the profile, and how that is merged.</summary>
public partial class LongFormEvent
{
    public static void MergeProgressData(ProgressData? remote)
    {
        if (remote == null)
            return;
        var local = ApiManager.Instance.UserData.LongFormEventProgress ??= new ProgressData { EventId = remote.EventId };
        if (local.EventId != remote.EventId || local.CurrentThreshold >= remote.CurrentThreshold)
            return;
        local.PendingMergeThreshold = remote.CurrentThreshold;
        ApiManager.Instance.Save();
        ILongFormEvent.Current?.UpdateCurrentThresholdFromMerge();
    }

    public class ProgressData
    {
        public int CurrentThreshold = -1;
        public int EventId;
        [CofferDontSave] public DateTime ResetTime;
        [CofferDontSave] public int TokenBalance;
        [CofferDontSave] public bool HasSeenAnnouncementPopup;
        [CofferDontSave] public int CurrentThresholdUI;
        [CofferDontSave] public bool HasReset;

        /// <summary>Reached on another device; the event moves there when it can.</summary>
        [CofferDontSave] public int? PendingMergeThreshold;

        [CofferDontSave] public Dictionary<int, int> _goalResetCounts = [];
    }
}

/// <summary>The event in which tokens are gathered over many days.</summary>
public interface ILongFormEvent
{
    static ILongFormEvent? Current => LimitedTimeEventAssistant.GetFirstActiveEvent(LimitedTimeEventAssistant.EventType.LongFormEvent) as ILongFormEvent;

    bool CheckIsActiveForTokens();

    void AddTokens(RewardData reward);

    void UpdateCurrentThresholdFromMerge();
}
