using System;
using Engine;
using Vandrel.KZ.Core;
using Vandrel.KZ.General;
using Vandrel.KZ.Mediator.Monitoring.Logger;
using Vandrel.KZ.Tools;

namespace Vandrel.KZ;

/// <summary>The switches with which testers watch the SDK at work. None has any effect unless the settings allow monitoring.</summary>
public static class KZMonitoring
{
    private const string ENABLE_MEASURING_ON_START = nameof(ENABLE_MEASURING_ON_START);
    private const string ENABLE_LOGGING_ON_START = nameof(ENABLE_LOGGING_ON_START);

    private static bool allowMonitoringProd;

    static KZMonitoring() => SdkHelper.Ended += () =>
    {
        MonitorLogger?.Stop();
        (MonitorLogger, allowMonitoringProd, OnMonitoringEnabledChanged) = (null, false, null);
        MeasureController.IsEnabled = false;
        MeasureController.Clear();
    };

    /// <summary>Tells <see cref="IsMonitoringWindowAllowed"/>, also when that stays as it was.</summary>
    public static event Action<bool>? OnMonitoringEnabledChanged;

    public static bool IsMonitoringWindowAllowed => allowMonitoringProd && IsAllowedBySettings;

    public static bool IsLoggingEnabled => IsOn(ENABLE_LOGGING_ON_START) && IsAllowedBySettings;

    public static bool IsMeasureEnabled => IsMeasuringEnabledOnStart && IsAllowedBySettings;

    public static bool IsMeasuringEnabledOnStart => IsOn(ENABLE_MEASURING_ON_START);

    /// <summary>There from the first step of the SDK's start.</summary>
    internal static MonitorLogger? MonitorLogger { get; set; }

    private static bool IsAllowedBySettings => Settings.Load() is var settings && settings != null && settings.IsMeasureEnabled();

    /// <summary>For this run only.</summary>
    public static void AllowMonitoring() => SetMonitoring(true);

    public static void DisallowMonitoring() => SetMonitoring(false);

    public static void AllowLoggingOnStart()
    {
        Switch(ENABLE_LOGGING_ON_START, true);
        MonitorLogger?.Start();
    }

    public static void DisallowLoggingOnStart()
    {
        Switch(ENABLE_LOGGING_ON_START, false);
        MonitorLogger?.Stop();
    }

    public static void AllowMeasuringOnStart() => SetMeasuring(true);

    public static void DisallowMeasuringOnStart() => SetMeasuring(false);

    /// <param name="budget">What the step should take at most, in milliseconds.</param>
    public static void MeasureStart(string id, ulong budget = 0)
    {
        UpdateMeasuring();
        MeasureController.MeasureStart(id, budget);
    }

    public static void MeasureEnd(string id) => MeasureController.MeasureEnd(id);

    /// <summary>Steps are measured on all threads, and only the main thread may look at the preferences and the settings.</summary>
    internal static void UpdateMeasuring()
    {
        if (MainThreadDispatcher.IsMainThread)
            MeasureController.IsEnabled = IsMeasureEnabled;
    }

    private static void SetMonitoring(bool isAllowed)
    {
        allowMonitoringProd = isAllowed;
        OnMonitoringEnabledChanged?.Invoke(IsMonitoringWindowAllowed);
    }

    private static void SetMeasuring(bool isOn)
    {
        Switch(ENABLE_MEASURING_ON_START, isOn);
        UpdateMeasuring();
    }

    private static bool IsOn(string key) => MainThreadDispatcher.GetFromMainThread(() => Preferences.GetInt(key) == 1);

    private static void Switch(string key, bool isOn)
    {
        Preferences.Set(key, isOn ? 1 : 0);
        Preferences.Save();
    }
}
