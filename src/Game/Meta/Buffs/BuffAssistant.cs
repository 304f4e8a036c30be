using System;
using System.Collections.Generic;
using Engine;
using SharedCore;

namespace Game;

/// <summary>Makes buffs of rewards, and tells all features of them.</summary>
public sealed class BuffAssistant : MonoService<BuffAssistant>
{
    private const string instantBuffKey = "instant";

    [Content]
    private List<BuffAssetData> BuffAssets = [];

    protected override void OnEnabled() => BuffEvents.OnBuffReceived.AddListener(OnBuffReceived);

    protected override void OnDisabled() => BuffEvents.OnBuffReceived.RemoveListener(OnBuffReceived);

    /// <summary>Those that would last for a time make no buff.</summary>
    private void OnBuffReceived(RewardType buffType, float value)
    {
        if (!buffType.ToString().Contains(instantBuffKey, StringComparison.Ordinal))
            return;
        var assets = BuffAssets.Find(look => look.ApplicableBuffTypes.Contains(buffType));
        BuffEvents.OnBuffApplied.Broadcast(new BuffDataResponse(new InstantBuff(buffType, value), assets));
    }
}

public static class BuffEvents
{
    /// <summary>A reward of this type and value was granted.</summary>
    public static readonly EventKey<RewardType, float> OnBuffReceived = new("BuffEvents.OnBuffReceived");

    public static readonly EventKey<BuffDataResponse> OnBuffApplied = new("BuffEvents.OnBuffApplied");
}
