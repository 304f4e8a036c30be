using Engine;
using SharedCore;

namespace Game;

/// <summary>While it is enabled, the first try at a level counts double, and the offer of more moves has a warning.</summary>
public sealed class FirstTryGallery : Component, IFirstTryMultiplier
{
    public bool IsEnabledAndUnlocked => true;

    protected override void OnEnabled() => ServiceLocator.AddRaw(this);

    protected override void OnDisabled() => ServiceLocator.Remove(this);
}
