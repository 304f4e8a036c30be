namespace Game;

/// <summary>Shows rewards in a way of its own, on a template that is put into the reward screen.</summary>
public abstract class CustomRewardHandler : Component
{
    protected object? _customData;

    public abstract void HandleReward(IReadOnlyList<RewardData> rewards);

    public void HandleReward(IReadOnlyList<RewardData> rewards, object? customData)
    {
        _customData = customData;
        HandleReward(rewards);
    }

    public void HandleReward(RewardData reward) => HandleReward([reward]);

    /// <summary>The label's own words stay if they have a place for the number.</summary>
    protected static void Fill(Text? label, int value)
    {
        if (label == null)
            return;
        var number = value.ToString(CultureInfo.InvariantCulture);
        label.Value = label.Value.Contains("{0}", StringComparison.Ordinal) ? label.Value.Replace("{0}", number) : number;
    }
}
