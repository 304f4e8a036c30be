using System;

namespace Vandrel.KZ.Extensions;

public static class DateTimeExtensions
{
    /// <summary>That of this machine's time zone at that moment.</summary>
    public static TimeSpan GetUtcOffset(this DateTime dateTime) => TimeZoneInfo.Local.GetUtcOffset(dateTime);
}
