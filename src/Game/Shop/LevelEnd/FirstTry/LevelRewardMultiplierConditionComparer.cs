using SharedCore.InspectorComparors;

namespace Game;

/// <summary>Lets designers react to the first-try multiplier.</summary>
public sealed class LevelRewardMultiplierConditionComparer : IntInspectorComparor
{
    public MultiplierValueType MultiplierValue;
    public bool IsListenForMultiplierChanges;

    protected override int GetComparisonValue() => FirstTryMultiplierAssistant.Read(MultiplierValue);

    protected override void OnEnabled()
    {
        base.OnEnabled();
        if (!IsListenForMultiplierChanges)
            return;
        MessengerEvents.FirstTryMultiplier.OnCachedMultiplierValueChanged.AddListener(ExecuteComparisonsAndCallbacks);
        MessengerEvents.FirstTryMultiplier.OnMultiplierValueChanged.AddListener(ExecuteComparisonsAndCallbacks);
    }

    protected override void OnDisabled()
    {
        MessengerEvents.FirstTryMultiplier.OnCachedMultiplierValueChanged.RemoveListener(ExecuteComparisonsAndCallbacks);
        MessengerEvents.FirstTryMultiplier.OnMultiplierValueChanged.RemoveListener(ExecuteComparisonsAndCallbacks);
    }
}
