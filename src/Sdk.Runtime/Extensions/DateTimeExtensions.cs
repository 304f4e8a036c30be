using System;
using Engine;

namespace Vandrel.KZ.Extensions;

public static class DateTimeExtensions
{
    /// <summary>That of the wall clock's zone at that moment.</summary>
    public static TimeSpan GetUtcOffset(this DateTime dateTime) => WallClock.OffsetAt(dateTime);
}
