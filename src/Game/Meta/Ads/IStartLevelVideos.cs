namespace Game;

/// <summary>The video that earns a booster for the level ahead. A service of this type comes with the ads.</summary>
public interface IStartLevelVideos
{
    bool CanShowRewardedVideoIcon();

    /// <summary>None when the configuration names none.</summary>
    RewardData? GetCurrentReward();

    /// <summary>A dialog has opened with the offer. It counts as passed over unless its video is watched.</summary>
    void RecordOffer();

    void WatchVideo(string placement);
}
