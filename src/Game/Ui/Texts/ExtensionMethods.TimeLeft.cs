namespace Game;

/// <content>What the player reads of the time that is left, wherever he reads it.</content>
public static partial class ExtensionMethods
{
    /// <summary>How long something still lasts: to the second when it is near, in whole days when it is far.</summary>
    /// <param name="hoursCutoff">From how many hours on the days are told.</param>
    /// <param name="singleDayLocalizationString">Never shown: a single day is told in hours.</param>
    public static string ToSummaryString(
        this TimeSpan timeRemaining, string singleDayLocalizationString = "LTLE_TIMER_36HOUR",
        string multipleDaysLocalizationString = "LTLE_TIMER_MORE", int hoursCutoff = 48)
    {
        if (timeRemaining <= TimeSpan.Zero)
            return "00:00:00";
        return timeRemaining.TotalHours < hoursCutoff
            ? $"{(int)timeRemaining.TotalHours}:{timeRemaining.Minutes:00}:{timeRemaining.Seconds:00}"
            : Texts.Count(multipleDaysLocalizationString, (int)Math.Round(timeRemaining.TotalDays), "{[DAY_COUNT]}");
    }
}
