using Engine;
using SharedCore;

namespace Game;

/// <summary>Stands in for features that are not there: it lends one of each start-up booster, and multiplies rewards.</summary>
public sealed class BoosterGallery : Component, IRewardMultipliers
{
    public int CachedMultiplier => 2;

    public float GetBuffableValue(RewardType type, bool withBuffs) => withBuffs ? 3.5f : 0;

    protected override void OnCreated() => ServiceLocator.Add<IRewardMultipliers>(this);

    protected override void OnStarted()
    {
        foreach (var button in Find.All<SUBoosterButton>())
            ApiManager.Instance.SetItemQuantity(button.boosterItemId, 1);
    }

    protected override void OnDestroyed() => ServiceLocator.Remove(this);
}
