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
        this.Hear(MessengerEvents.FirstTryMultiplier.OnCachedMultiplierValueChanged, ExecuteComparisonsAndCallbacks);
        this.Hear(MessengerEvents.FirstTryMultiplier.OnMultiplierValueChanged, ExecuteComparisonsAndCallbacks);
    }
}
