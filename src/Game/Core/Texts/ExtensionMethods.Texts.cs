using System.Diagnostics.CodeAnalysis;
using Vandrel.KZ.Tools;

namespace Game;

/// <summary>Small things to do with texts, and what the player reads of times.</summary>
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
        if (timeRemaining.TotalHours < hoursCutoff)
            return $"{(int)timeRemaining.TotalHours}:{timeRemaining.Minutes:00}:{timeRemaining.Seconds:00}";
        var days = Math.Round(timeRemaining.TotalDays).ToString(CultureInfo.InvariantCulture);
        return Engine.Texts.Get(multipleDaysLocalizationString).Replace("{[DAY_COUNT]}", days);
    }

    public static bool HasValue([NotNullWhen(true)] this string? s) => !string.IsNullOrEmpty(s);

    public static string OrDefault(this string? s, string defaultValue) => s.HasValue() ? s : defaultValue;

    public static int ToInt(this string? s, int defaultValue = 0) =>
        int.TryParse(s, CultureInfo.InvariantCulture, out var number) ? number : defaultValue;

    public static string ReplaceFirst(this string text, string search, string replace) =>
        text.IndexOf(search, StringComparison.Ordinal) is var at and >= 0 ? text[..at] + replace + text[(at + search.Length)..] : text;

    public static string ToSHA256(this string contents) => SHA256.Get(contents);
}
