namespace Game;

/// <summary>Something of the player's that he has not been given yet, because he is still being shown it.</summary>
/// <param name="Key">Under which the profile keeps it.</param>
public readonly record struct Debt(string Key)
{
    /// <summary>What is left of it.</summary>
    public IReadOnlyList<RewardData> Goods => ApiManager.Instance.ScheduledRewards.GetValueOrDefault(Key) ?? [];

    public bool IsPaid => !RewardAssistant.Instance.IsRestoreScheduled(Key);

    /// <summary>A second time does nothing, and a game that is closing leaves it to the next start.</summary>
    public void Pay()
    {
        if (RewardAssistant.HasInstance())
            RewardAssistant.Instance.GrantScheduledReward(Key);
    }

    /// <summary>Pays the first of its goods, where they arrive one by one. Whoever sees the last one arrive calls <see cref="Pay"/>, which saves.</summary>
    public void PayNext()
    {
        if (ApiManager.Instance.ScheduledRewards.GetValueOrDefault(Key) is not [var next, ..] owed)
            return;
        owed.RemoveAt(0);
        RewardAssistant.Instance.GrantReward(next, isSaveToProfile: false);
    }
}
