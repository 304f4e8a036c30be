/*
 * Offers a reward for watching a video when a level has run out of moves. The configuration says
 * whether the offer stands, from which level on, and what it gives. WatchAdForReward checks
 * availability, reports the start and hands over to the video service; its callback then either
 * destroys the ad monitors or grants the reward and resumes the level.
 */
using Engine;
using SharedCore;
using Vandrel.KZ;

namespace Game;

/// <summary>More moves for a video in place of gold.</summary>
public static class OutOfMovesRvAssistant
{
    private const string Placement = "out_of_moves";

    private const string _configPath = "features.rewarded_video.placements." + Placement;

    /// <summary>
    /// A missing entry counts as off, just as a missing unlock level keeps the offer locked.
    /// </summary>
    public static bool IsEnabled => KZConfig.TryGetBool(_configPath + ".enabled", out var isEnabled) && isEnabled;

    public static bool IsUnlocked => KZConfig.TryGetInt(_configPath + ".level_unlock", out var level) && ApiManager.Instance.CurrentLevel >= level;

    public static bool IsEnabledAndUnlocked => IsEnabled && IsUnlocked;

    public static bool IsAdAvailable() =>
        IsEnabledAndUnlocked && ServiceLocator.Has<IRewardedVideos>() && ServiceLocator.Get<IRewardedVideos>().IsAvailable(Placement);

    public static RewardData GetReward()
    {
        // Reads the first entry of the rewards only. If that fails, the caller still gets a
        // default RewardData, and the log an error.
        if (RewardData.TryGetRewardFromConfig(_configPath + ".rewards.0", out var reward))
            return reward;
        Log.Error("There is no reward at " + _configPath);
        return new RewardData();
    }

    /// <summary>The level goes on by itself when the video was watched; otherwise the offer stays.</summary>
    public static void WatchAdForReward()
    {
        if (!IsAdAvailable())
        {
            StandardDialog.Show(Texts.Show("video.gone.title"), Texts.Show("video.gone"), showCloseButton: false, Texts.Show("common.ok"));
            return;
        }

        Report(EventActionType.Start, isAccepted: true);
        // Collect is reported before the video has run, which is why OnVideoWatchFinished destroys
        // the monitors when it was not watched.
        Report(EventActionType.Collect, isAccepted: true);
        ServiceLocator.Get<IRewardedVideos>().Watch(Placement, OnVideoWatchFinished);
    }

    public static void ReportDeclined() => Report(EventActionType.Start, isAccepted: false);

    private static void OnVideoWatchFinished(bool isWatched)
    {
        if (!isWatched)
        {
            AnalyticsAssistant.Instance.DestroyMonitors<AdActionEventMonitor>();
            return;
        }
        var reward = GetReward();
        // Only instant moves enter this count; the grant below happens for every type of reward.
        if (reward.Type == RewardType.moves_additive_instant)
            GameplayData.Instance.ExtraMovesFromAd += reward.Amount;
        RewardAssistant.Instance.GrantReward(reward, isSaveToProfile: true);
        SessionAssistant.main.ApplyPostGameInstantBuffsAndUnpause();
    }

    /// <summary>
    /// A start passes null as the collected rewards and names the reward just as a potential one;
    /// Collect passes it as both.
    /// </summary>
    private static void Report(EventActionType action, bool isAccepted) => AnalyticsAssistant.Instance.RegisterEventMonitor<AdActionEventMonitor>(new AdActionEventArgs(
        action, AdSourceWhirlen.out_of_moves, action == EventActionType.Collect ? [GetReward()] : null, isAccepted,
        WatchStreak: 1, PotentialRewards: [GetReward()], SurfaceSource: 0));
}
