namespace SharedCore;

/// <summary>How often ads were seen in one place today. Times are local.</summary>
public class AdCapInfo
{
    public DateTime FirstWatchedAdTime;
    public DateTime LastWatchedAdTime;
    public int NumberOfViews;

    public void Reset(bool cool, bool watched)
    {
        if (watched)
            ResetViews();
        if (cool)
            ResetWatchedTime();
    }

    public void ResetViews() => NumberOfViews = 0;

    public void ResetWatchedTime() => LastWatchedAdTime = DateTime.MinValue;
}
