using Newtonsoft.Json;

namespace Game;

/// <content>What the tales keep in the profile, and how that is merged.</content>
public sealed partial class TalesManager
{
    public static TalesCofferData CofferData { get => ApiManager.Instance.TalesData; set => ApiManager.Instance.TalesData = value; }

    public static TalesCofferData.ProgressData CurrentTaleProgress => GetTaleProgress(CofferData.CurrentTaleId);

    public static TalesCofferData.ProgressData GetTaleProgress(int taleId) => CofferData.TalesProgress.GetOrAdd(taleId, new());

    /// <summary>What a chapter gave on another device, it gives here too.</summary>
    public static void MergeChapterRewardHistory(Dictionary<int, List<List<string>>> remote)
    {
        if (remote.Count > 0)
            ApiManager.Instance.OnceThereIs<IChapterRewards>(rewards => rewards.DoMergeChapterRewardHistory(remote));
    }

    public static void MergeTalesReplayHistory(Dictionary<int, Dictionary<int, int>> remote)
    {
        foreach (var (taleId, chapters) in remote)
            UserData.MergeMaps(ApiManager.Instance.UserData.TalesReplayHistory.GetOrAdd(taleId), chapters, Math.Max);
    }

    public class TalesCofferData
    {
        private const int None = -1;

        public bool IsMapTutorialDisplayed;
        public bool IsTalesTutorialDisplayed;
        public bool HasReachedTalesHub;
        public bool WasMapTutorialLeveledOver;
        public int CurrentTaleId = None;
        public Dictionary<int, ProgressData> TalesProgress = [];

        [JsonIgnore]
        public Dictionary<int, List<List<string>>> ChapterRewardHistory => ApiManager.Instance.UserData.TalesChapterRewardHistory;

        [JsonIgnore]
        public Dictionary<int, Dictionary<int, int>> TalesReplayHistory => ApiManager.Instance.UserData.TalesReplayHistory;

        public void Merge(TalesCofferData remote)
        {
            CurrentTaleId = Math.Max(CurrentTaleId, remote.CurrentTaleId);
            UserData.MergeMaps(TalesProgress, remote.TalesProgress.Where(tale => tale.Key >= 0).ToDictionary(), (ours, theirs) => ours.Merge(theirs));
            TalesProgress.Remove(None);
            IsMapTutorialDisplayed |= remote.IsMapTutorialDisplayed;
            IsTalesTutorialDisplayed |= remote.IsTalesTutorialDisplayed;
        }

        public class ProgressData
        {
            /// <summary>How often the tale was begun anew. The later telling wins a merge.</summary>
            public int PlayCount;

            public int ChapterId = None;
            public int TaskId = None;
            public bool TaleComplete;
            public bool IsActive;
            public bool IsSeen;

            internal ProgressData Merge(ProgressData remote)
            {
                if (PlayCount < remote.PlayCount)
                {
                    (PlayCount, ChapterId, TaskId) = (remote.PlayCount, remote.ChapterId, remote.TaskId);
                    (TaleComplete, IsActive) = (remote.TaleComplete, remote.IsActive);
                }
                else if (PlayCount == remote.PlayCount)
                {
                    (TaleComplete, IsActive) = remote.TaleComplete ? (true, false) : (TaleComplete, IsActive || (!TaleComplete && remote.IsActive));
                    (ChapterId, TaskId) = ChapterId < remote.ChapterId ? (remote.ChapterId, remote.TaskId) : (ChapterId, Math.Max(TaskId, remote.TaskId));
                }

                return this;
            }
        }
    }
}

/// <summary>A service of this type comes with the tales.</summary>
public interface IChapterRewards
{
    /// <summary>Grants, without a word, the tiers that the local history lacks.</summary>
    void DoMergeChapterRewardHistory(Dictionary<int, List<List<string>>> remote);
}
