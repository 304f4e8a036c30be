using System;

namespace Vandrel.KZ.Core.Utils;

/// <summary>Lets testers choose whose time the SDK goes by.</summary>
/// <param name="useOnlyReliableTime">Their choice is kept, and has no effect.</param>
public sealed class RuntimeToggleReliableServerTime(bool useOnlyReliableTime)
{
    private readonly UseReliableTimePrefs useReliableTimePrefs = new();

    public event Action? UseReliableTimeChanged;

    public bool UseOnlyReliableTime => useOnlyReliableTime;

    public bool UseReliableTime => useOnlyReliableTime || useReliableTimePrefs.UseReliableTime;

    public bool UseDeviceTime => !useOnlyReliableTime && useReliableTimePrefs.UseDeviceTime;

    public bool UseSpecifiedTime => !useOnlyReliableTime && useReliableTimePrefs.UseSpecifiedTime;

    /// <summary>The earliest of all times when none has been set.</summary>
    public DateTime GetSpecifiedTime() => useReliableTimePrefs.GetSpecifiedTime(out var time) ? time : DateTime.MinValue;

    public void SetUseDeviceTime() => Change(useReliableTimePrefs.SetUseDeviceTime);

    public void SetUseReliableTime() => Change(useReliableTimePrefs.SetUseReliableTime);

    public void SetSpecifiedTime(DateTime time) => Change(() => useReliableTimePrefs.SetSpecifiedTime(time));

    private void Change(Action change)
    {
        change();
        UseReliableTimeChanged?.Invoke();
    }
}
