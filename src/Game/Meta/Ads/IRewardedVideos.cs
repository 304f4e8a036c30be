using System;

namespace Game;

/// <summary>Videos for which the player is rewarded. A service of this type comes with the ads.</summary>
public interface IRewardedVideos
{
    bool IsWatchingAd => false;

    /// <summary>There is a video for this place, and the player may watch one again.</summary>
    bool IsAvailable(string placement);

    /// <summary>Asks the player, and shows it.</summary>
    /// <param name="onEnd">Hears once whether it was watched.</param>
    void Offer(string placement, RewardData reward, Action<bool> onEnd);

    /// <summary>The same without asking, for a player who has pressed a button that says so.</summary>
    void Watch(string placement, Action<bool> onEnd);
}
