namespace Game;

/// <summary>Works out what buffs are worth to one feature, and keeps the sums until the feature resets them. It listens until it is disposed of.</summary>
public class BuffHandlerBase : IDisposable
{
    private readonly IBuffable _client;
    private readonly Dictionary<RewardType, Action<BuffDataResponse>?> _listeners = [];
    private readonly Dictionary<RewardType, List<float>> buffedDeltas = [];
    private readonly Dictionary<RewardType, List<float>> multipliers = [];
    private readonly List<BuffDataResponse> applied = [];

    public BuffHandlerBase(IBuffable client)
    {
        _client = client;
        BuffEvents.LocateBuffableClients.AddListener(RegisterWithBuffAssistant);
        BuffEvents.OnBuffApplied.AddListener(OnGetBuffDataResponse);
        RegisterWithBuffAssistant();
    }

    public void Dispose()
    {
        BuffEvents.LocateBuffableClients.RemoveListener(RegisterWithBuffAssistant);
        BuffEvents.OnBuffApplied.RemoveListener(OnGetBuffDataResponse);
        if (BuffAssistant.HasInstance())
            BuffAssistant.Instance.ForgetBuffableClient(_client);
        GC.SuppressFinalize(this);
    }

    public void AddListener(RewardType buffType, Action<BuffDataResponse> listener) => _listeners[buffType] = ListenersOf(buffType) + listener;

    public void RemoveListener(RewardType buffType, Action<BuffDataResponse> listener) => _listeners[buffType] = ListenersOf(buffType) - listener;

    /// <param name="onBuffAppliedCallback">
    /// Gets at once what the buff adds, rounded up. It hears nothing of a buff that would take something away.
    /// </param>
    public virtual void OnBuffApplied(BuffDataResponse response, Action<float>? onBuffAppliedCallback)
    {
        if (!_client.TryGetOriginalBuffableValue(response.BuffType, out var original, 0))
            return;
        var delta = MathF.Ceiling(response.Buff.ApplyEffect(original) - original);
        if (delta < 0 || !float.IsFinite(delta))
        {
            Log.Error("_targetsDelta < 0");
            return;
        }

        applied.Add(response);
        multipliers.GetOrAdd(response.BuffType).Add(response.Buff.Value);
        OnBuffApplied(response.BuffType, (int)delta);
        onBuffAppliedCallback?.Invoke(delta);
    }

    /// <summary>The feature has more to multiply than when its buffs came: they are worked out anew.</summary>
    /// <returns>What they add on top.</returns>
    public int Reapply()
    {
        var before = GetSumOfAllDeltas();
        List<BuffDataResponse> buffs = [.. applied];
        ResetAllBuffableValues();
        foreach (var buff in buffs)
            OnBuffApplied(buff, null);
        return (int)(GetSumOfAllDeltas() - before);
    }

    public virtual void OnBuffApplied(RewardType buffType, int deltaValue) => buffedDeltas.GetOrAdd(buffType).Add(deltaValue);

    public virtual bool TryGetFinalBuffableValue(RewardType buff, out float value, float defaultValue)
    {
        var isKnown = _client.TryGetOriginalBuffableValue(buff, out var original, defaultValue);
        value = isKnown ? original + GetSumOfBuffedDeltas(buff) : defaultValue;
        return isKnown;
    }

    public virtual float GetSumOfBuffedDeltas(RewardType buffType) => buffedDeltas.GetValueOrDefault(buffType)?.Sum() ?? 0;

    public virtual float GetSumOfAllDeltas() => buffedDeltas.Values.Sum(static deltas => deltas.Sum());

    public float GetLastBuffedDelta(RewardType buffType) => buffedDeltas.GetValueOrDefault(buffType)?.LastOrDefault() ?? 0;

    public int NumberOfActivatedBuffs(RewardType buffType) => buffedDeltas.GetValueOrDefault(buffType)?.Count ?? 0;

    public int NumberOfAllActivatedBuffs() => buffedDeltas.Values.Sum(static deltas => deltas.Count);

    /// <summary>How many times the gain comes again: a doubling and a tripling make three.</summary>
    public int GetTotalMultiplierValue() =>
        multipliers.Values.SelectMany(static values => values).Sum(static value => Math.Max(0, (int)Math.Round(value) - 1));

    public virtual void ResetBuffableValues(RewardType buffType)
    {
        buffedDeltas.Remove(buffType);
        multipliers.Remove(buffType);
        applied.RemoveAll(buff => buff.BuffType == buffType);
    }

    public void ResetAllBuffableValues()
    {
        buffedDeltas.Clear();
        multipliers.Clear();
        applied.Clear();
    }

    protected virtual void OnGetBuffDataResponse(BuffDataResponse response)
    {
    }

    protected Action<BuffDataResponse>? ListenersOf(RewardType buffType) => _listeners.GetValueOrDefault(buffType);

    private void RegisterWithBuffAssistant()
    {
        if (BuffAssistant.HasInstance())
            BuffAssistant.Instance.RegisterBuffableClient(_client);
    }
}
