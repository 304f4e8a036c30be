using System;

namespace SharedCore;

/// <summary>How often ads were seen in one place today. Times are local.</summary>
public partial class AdCapInfo
{
    public DateTime FirstWatchedAdTime;
    public DateTime LastWatchedAdTime;
    public int NumberOfViews;
}
