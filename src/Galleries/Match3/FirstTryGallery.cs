using System;
using Engine;
using SharedCore;

namespace Game;

/// <summary>While it is enabled, the first try at a level counts double, and the offer of more moves has a warning.</summary>
public sealed class FirstTryGallery : Component, IFirstTryMultiplier, IRewardedVideos
{
    [Runtime]
    public bool HasVideo { get; set; }

    public bool IsEnabledAndUnlocked => true;

    public bool IsAvailable(string placement) => HasVideo;

    public void Offer(string placement, RewardData reward, Action<bool> onEnd) => Watch(placement, onEnd);

    public void Watch(string placement, Action<bool> onEnd) => onEnd(true);

    protected override void OnEnabled() => ServiceLocator.AddRaw(this);

    protected override void OnDisabled() => ServiceLocator.Remove(this);
}
