using System;
using System.Collections.Generic;

namespace Game;

/// <summary>Passes buffs on to one feature and works out what they are worth there. It listens until it is disposed of.</summary>
public sealed class InstantBuffHandler : IDisposable
{
    private readonly IBuffable _client;
    private readonly Dictionary<RewardType, Action<BuffDataResponse>?> _listeners = [];

    public InstantBuffHandler(IBuffable client)
    {
        _client = client;
        BuffEvents.OnBuffApplied.AddListener(OnGetBuffDataResponse);
    }

    public void Dispose() => BuffEvents.OnBuffApplied.RemoveListener(OnGetBuffDataResponse);

    public void AddListener(RewardType buffType, Action<BuffDataResponse> listener) =>
        _listeners[buffType] = _listeners.GetValueOrDefault(buffType) + listener;

    public void RemoveListener(RewardType buffType, Action<BuffDataResponse> listener) =>
        _listeners[buffType] = _listeners.GetValueOrDefault(buffType) - listener;

    /// <param name="onBuffAppliedCallback">
    /// Gets at once what the buff adds, rounded up. It hears nothing of a buff that would take something away.
    /// </param>
    public void OnBuffApplied(BuffDataResponse response, Action<float> onBuffAppliedCallback)
    {
        if (!_client.TryGetOriginalBuffableValue(response.BuffType, out var original, 0))
            return;
        var delta = MathF.Ceiling(response.Buff.ApplyEffect(original) - original);
        if (delta < 0 || !float.IsFinite(delta))
            Log.Error("_targetsDelta < 0");
        else
            onBuffAppliedCallback(delta);
    }

    private void OnGetBuffDataResponse(BuffDataResponse response) => _listeners.GetValueOrDefault(response.BuffType)?.Invoke(response);
}
