using System;
using System.Globalization;
using Engine;

namespace Game;

/// <summary>What the player reads of numbers and times.</summary>
public static partial class ExtensionMethods
{
    /// <summary>How long something still lasts: to the second when it is near, in whole days when it is far.</summary>
    /// <param name="hoursCutoff">From how many hours on the days are told.</param>
    public static string ToSummaryString(this TimeSpan timeRemaining, string multipleDaysLocalizationString = "LTLE_TIMER_MORE", int hoursCutoff = 48)
    {
        if (timeRemaining <= TimeSpan.Zero)
            return "00:00:00";
        if (timeRemaining.TotalHours < hoursCutoff)
            return $"{(int)timeRemaining.TotalHours}:{timeRemaining.Minutes:00}:{timeRemaining.Seconds:00}";
        var days = Math.Round(timeRemaining.TotalDays).ToString(CultureInfo.InvariantCulture);
        return Engine.Texts.Get(multipleDaysLocalizationString).Replace("{[DAY_COUNT]}", days);
    }
}
