using System;
using System.Globalization;
using Engine;
using Vandrel.KZ.Tools;

namespace Vandrel.KZ.Core.Utils;

/// <summary>The tester's choice of time, between runs. Any thread may read it, only the main thread may change it.</summary>
public sealed class UseReliableTimePrefs
{
    private const string TIME_USAGE_TYPE = "KZ_UseReliableServerTime";
    private const string SPECIFIED_TIME = "KZ_SpecifiedTime";

    public bool UseDeviceTime => Usage == KZTimeUsageTypes.UseDeviceTime;

    public bool UseReliableTime => Usage == KZTimeUsageTypes.UseReliableServerTime;

    public bool UseSpecifiedTime => Usage == KZTimeUsageTypes.UseSpecifiedTime;

    private static KZTimeUsageTypes Usage
    {
        get => (KZTimeUsageTypes)MainThreadDispatcher.GetFromMainThread(
            () => Preferences.GetInt(TIME_USAGE_TYPE, (int)KZTimeUsageTypes.UseReliableServerTime));
        set => Preferences.Set(TIME_USAGE_TYPE, (int)value);
    }

    public void SetUseDeviceTime() => Usage = KZTimeUsageTypes.UseDeviceTime;

    public void SetUseReliableTime() => Usage = KZTimeUsageTypes.UseReliableServerTime;

    public void SetSpecifiedTime(DateTime time)
    {
        Usage = KZTimeUsageTypes.UseSpecifiedTime;
        Preferences.Set(SPECIFIED_TIME, time.ToString(CultureInfo.InvariantCulture));
    }

    public bool GetSpecifiedTime(out DateTime time) => DateTime.TryParse(
        MainThreadDispatcher.GetFromMainThread(() => Preferences.GetString(SPECIFIED_TIME)),
        CultureInfo.InvariantCulture,
        DateTimeStyles.AssumeUniversal | DateTimeStyles.AdjustToUniversal,
        out time);
}
