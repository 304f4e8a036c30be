using System;
using System.Runtime.CompilerServices;

namespace Engine.Tests;

internal static class AwayFromUtc
{
    /// <summary>In UTC, a moment that was taken for local time still looks right. And a test that passes here passes for everybody.</summary>
    [ModuleInitializer]
    internal static void Move()
    {
        Environment.SetEnvironmentVariable("TZ", "Asia/Kolkata");
        TimeZoneInfo.ClearCachedData();
    }
}
