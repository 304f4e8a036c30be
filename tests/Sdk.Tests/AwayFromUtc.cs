using System;
using System.Runtime.CompilerServices;

namespace Sdk.Tests;

internal static class AwayFromUtc
{
    /// <summary>In UTC, a moment that was taken for local time still looks right.</summary>
    [ModuleInitializer]
    internal static void Move()
    {
        Environment.SetEnvironmentVariable("TZ", "Asia/Kolkata");
        TimeZoneInfo.ClearCachedData();
    }
}
