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
        AnalyticsAssistant.Record(new AdActionEventArgs(EventActionType.Start, Placement, AdAccepted: true, PendingReward));
        AnalyticsAssistant.Record(new AdActionEventArgs(EventActionType.Collect, Placement, AdAccepted: true, PendingReward));
        Videos?.WatchVideo(Placement);
        LevelReplayAdOpportunity = 0;
    }

    public void OnPlayClicked()
    {
        StarLevelButton.OnClick();
        AnalyticsAssistant.Record(new AdActionEventArgs(EventActionType.Start, Placement, AdAccepted: false, PendingReward));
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
}
