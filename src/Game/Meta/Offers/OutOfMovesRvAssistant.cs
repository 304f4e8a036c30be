using Engine;
using GH;
using SharedCore;

namespace Game;

/// <summary>More moves for a video in place of gold.</summary>
public static class OutOfMovesRvAssistant
{
    private const string Placement = "out_of_moves";

    public static bool IsEnabledAndUnlocked => Terms.enabled && ApiManager.Instance.CurrentLevel >= Terms.level_unlock;

    private static VideoPlacement Terms => Config.Instance.outOfMovesVideo;

    public static bool IsAdAvailable() =>
        IsEnabledAndUnlocked && ServiceLocator.Has<IRewardedVideos>() && ServiceLocator.Get<IRewardedVideos>().IsAvailable(Placement);

    public static RewardData GetReward() => new(Terms.rewardType, Terms.rewardAmount);

    /// <summary>The level goes on by itself when the video was watched; otherwise the offer stays.</summary>
    public static void WatchAdForReward()
    {
        if (!IsAdAvailable())
        {
            StandardDialog.Show(Texts.Show("video.gone.title"), Texts.Show("video.gone"), showCloseButton: false, Texts.Show("common.ok"));
            return;
        }

        Report(EventActionType.Start, isAccepted: true);
        ServiceLocator.Get<IRewardedVideos>().Watch(Placement, OnVideoWatchFinished);
    }

    public static void ReportDeclined() => Report(EventActionType.Start, isAccepted: false);

    private static void OnVideoWatchFinished(bool isWatched)
    {
        if (!isWatched)
            return;
        var reward = GetReward();
        if (reward.Type == RewardType.moves_additive_instant)
            GameplayData.Instance.ExtraMovesFromAd += reward.Amount;
        Report(EventActionType.Collect, isAccepted: true);
        RewardAssistant.Instance.GrantReward(reward, isSaveToProfile: true);
        SessionAssistant.main.ApplyPostGameInstantBuffsAndUnpause();
    }

    private static void Report(EventActionType action, bool isAccepted) =>
        AnalyticsAssistant.Record(new AdActionEventArgs(action, Placement, isAccepted, GetReward()));
}
