namespace Game;

/// <summary>Makes buffs of rewards, and tells all features of them.</summary>
public sealed class BuffAssistant : MonoService<BuffAssistant>
{
    private const string instantBuffKey = "instant";

    private readonly List<IBuffable> buffableClients = [];

    [Content]
    private List<BuffAssetData> BuffAssets = [];

    /// <summary>Of those whose feature is running, the first that has an answer gives it.</summary>
    private IEnumerable<IBuffable> Eligible => buffableClients.ToArray().Where(static client => client.IsEligibleForBuff());

    /// <summary>None for those that would last for a time.</summary>
    public static BuffBase? CreateBuff(RewardType buffType, float value) =>
        buffType.ToString().Contains(instantBuffKey, StringComparison.Ordinal) ? new InstantBuff(buffType, value) : null;

    public BuffDataResponse CreateBuffDataResponse(BuffBase buff) => new(buff, BuffAssets.Find(look => look.ApplicableBuffTypes.Contains(buff.BuffType)));

    public void RegisterBuffableClient(IBuffable? client)
    {
        if (client != null && !buffableClients.Contains(client))
            buffableClients.Add(client);
    }

    public void ForgetBuffableClient(IBuffable client) => buffableClients.Remove(client);

    public bool TryGetOriginalBuffableValue(RewardType buff, out float value, float defaultValue = 0)
    {
        value = defaultValue;
        return OwnerOf(buff) is { } owner && owner.TryGetOriginalBuffableValue(buff, out value, defaultValue);
    }

    public bool TryGetFinalBuffableValue(RewardType buff, out float value, float defaultValue = 0)
    {
        value = defaultValue;
        return OwnerOf(buff) is { } owner && owner.InstantBuffHandler.TryGetFinalBuffableValue(buff, out value, defaultValue);
    }

    public bool CanDisplayBuff(RewardType buff) => Eligible.Any(client => client.CanDisplayBuff(buff));

    /// <summary>Empty when nobody has one.</summary>
    public string GetBuffIconName(RewardType buff)
    {
        string? name = null;
        return Eligible.Any(client => client.TryGetBuffIconName(buff, out name)) ? name ?? "" : "";
    }

    public SceneObject? GetBuffIconTemplate(RewardType buff)
    {
        SceneObject? template = null;
        return Eligible.Any(client => client.TryGetBuffIconTemplate(buff, out template)) ? template : null;
    }

    protected override void OnEnabled()
    {
        this.Hear(BuffEvents.OnBuffReceived, OnBuffReceived);
        BuffEvents.LocateBuffableClients.Broadcast();
    }

    private IBuffable? OwnerOf(RewardType buff) => Eligible.FirstOrDefault(client => client.TryGetOriginalBuffableValue(buff, out _, 0));

    private void OnBuffReceived(RewardType buffType, float value)
    {
        if (CreateBuff(buffType, value) is { } buff)
            BuffEvents.OnBuffApplied.Broadcast(CreateBuffDataResponse(buff));
    }
}

public static class BuffEvents
{
    /// <summary>A reward of this type and value was granted.</summary>
    public static readonly EventKey<RewardType, float> OnBuffReceived = new("BuffEvents.OnBuffReceived");

    public static readonly EventKey<BuffDataResponse> OnBuffApplied = new("BuffEvents.OnBuffApplied");

    /// <summary>The service has come, and wants to know the features that were there before it.</summary>
    public static readonly EventKey LocateBuffableClients = new("BuffEvents.LocateBuffableClients");
}
