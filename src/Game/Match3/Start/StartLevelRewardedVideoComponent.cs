using Engine;
using SharedCore;
using Vandrel.KZ;

namespace Game;

/// <summary>Offers a booster for a video where the play button is, whenever there is one to watch.</summary>
public sealed class StartLevelRewardedVideoComponent : Component
{
    private const string Placement = "level_start";

    [Required]
    private ButtonWithRewardIcon WatchVideosButton;

    [Required]
    private StarLevelButton StarLevelButton;

    [Required]
    private SceneObject RegularPlayButtonRoot;

    [Required]
    private SceneObject RewardedVideoButtonRoot;

    private RewardData? PendingReward;

    /// <summary>How many levels the player has begun since the last video.</summary>
    public static int LevelReplayAdOpportunity
    {
        get => KZTraitsGenerated.GameEngagement.LevelReplayAdOpportunity ?? 0;
        private set => KZTraitsGenerated.GameEngagement.LevelReplayAdOpportunity = value;
    }

    private static IStartLevelVideos? Videos => ServiceLocator.Has<IStartLevelVideos>() ? ServiceLocator.Get<IStartLevelVideos>() : null;

    public void OnWatchButtonClicked()
    {
        Report(EventActionType.Start, isAccepted: true);
        Report(EventActionType.Collect, isAccepted: true);
        Videos?.WatchVideo(Placement);
        LevelReplayAdOpportunity = 0;
    }

    public void OnPlayClicked()
    {
        StarLevelButton.OnClick();
        Report(EventActionType.Start, isAccepted: false);
        LevelReplayAdOpportunity++;
    }

    protected override void OnEnabled()
    {
        PendingReward = null;
        if (Videos is { } videos && videos.CanShowRewardedVideoIcon())
        {
            PendingReward = videos.GetCurrentReward();
            if (PendingReward == null)
                EngineLog.Error("Pending reward == null", this);
            videos.RecordOffer();
        }

        RewardedVideoButtonRoot.Active = PendingReward != null;
        RegularPlayButtonRoot.Active = PendingReward == null;
        WatchVideosButton.SetIcon(PendingReward);
    }

    private void Report(EventActionType action, bool isAccepted) => AnalyticsAssistant.Instance.RegisterEventMonitor<AdActionEventMonitor>(new AdActionEventArgs(
        action, AdSourceWhirlen.level_start, action == EventActionType.Collect ? [PendingReward] : null, isAccepted, PotentialRewards: [PendingReward]));
}
