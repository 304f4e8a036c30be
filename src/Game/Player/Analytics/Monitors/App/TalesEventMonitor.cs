namespace Game;

/// <param name="LoadTime">In seconds; below 0 when it was not measured.</param>
/// <param name="PlaythroughNumber">How often the player has finished the chapter before.</param>
public sealed record TalesEventArgs(
    int ScrollCost, int TaleId, int GroupId, int TaskId, string? TaleName, float LoadTime, int ChapterId, string? ChapterName, int PlaythroughNumber)
    : AnalyticsEventArgs
{
    public float? ChapterLoadTime => LoadTime < 0 ? null : LoadTime;
}

/// <summary>Scrolls are paid for the next task of a tale.</summary>
public sealed class TalesEventMonitor() : GlimmerholdEventMonitor<TalesEventArgs>(115, "tales")
{
    protected override void Describe()
    {
        ActionType = EventActionType.Start;
        Increment(RewardType.scrolls, -EventArgs.ScrollCost);
    }
}
