using System.Collections.Generic;
using System.Linq;
using System.Threading;
using Engine;
using Vandrel.KZ;
using Vandrel.KZ.Core;
using Vandrel.KZ.Mediator.Monitoring.Logger;

namespace Sdk.Tests.Monitoring;

/// <summary>The testers' switches, and the log that is kept for them.</summary>
public class MonitoringTests : OnlineTest
{
    private readonly MonitorLogger logger = new() { AllowInfoLogs = true, AllowWarningLogs = true };

    public override void Dispose()
    {
        logger.Stop();
        base.Dispose();
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void Logging_and_measuring_switches_persist_but_need_the_settings_permission(bool isAllowed)
    {
        IsOffline = true;
        List<bool> heard = [];
        SwitchOn().Debug.AllowMonitoringWithKzLiveDefine = isAllowed;
        KZMonitoring.OnMonitoringEnabledChanged += heard.Add;
        KZMonitoring.AllowMonitoring();
        KZMonitoring.AllowMonitoring();
        KZMonitoring.AllowLoggingOnStart();
        KZMonitoring.AllowMeasuringOnStart();
        Assert.Equal([isAllowed, isAllowed], heard);

        Kill();
        SwitchOn().Debug.AllowMonitoringWithKzLiveDefine = isAllowed;
        KZApi.Init(new EmptyProfile());
        Assert.Equal(
            (false, isAllowed, isAllowed, true),
            (KZMonitoring.IsMonitoringWindowAllowed, KZMonitoring.IsLoggingEnabled, MeasureController.Measurements.Count > 0, KZMonitoring.IsMeasuringEnabledOnStart));
    }

    [Fact]
    public void Log_lines_can_be_filtered_by_level_source_and_text()
    {
        logger.Start();
        logger.Start();
        KZDebug.Flows.LogWarning("a flow");
        EngineLog.Error("an error");
        EngineLog.Exception(new System.Exception("thrown"));
        KZDebug.OnLogFromSource(KZLogSources.Store);
        var afar = new Thread(() => EngineLog.Info("from AFAR"));
        afar.Start();
        afar.Join();
        KZDebug.GetLastLogSource();
        Step();
        TakeErrors();
        Assert.Equal(KZLogSources.NotDefined, logger.AllLogs.Last().Source);
        Assert.Equal([0, 2, 3], Shown());
        logger.FilterText = "afar";
        Assert.Equal((3, 0), (logger.GetFilteredLogs().Single().Id, logger.GetFilteredLogs().Single().FilteredId));
        logger.FilterText = " ";
        var flows = logger.AddLogSource(KZLogSources.Flows)!;
        Assert.Null(logger.AddLogSource(KZLogSources.Flows));
        Assert.Equal([0], Shown());
        flows.AllowWarningLogs = false;
        Assert.Empty(Shown());

        IEnumerable<int> Shown() => logger.GetFilteredLogs().Select(log => log.Id);
    }

    [Fact]
    public void The_oldest_log_line_is_removed_and_reported_only_if_it_was_shown()
    {
        var removed = 0;
        logger.RemovedFirst += () => removed++;
        logger.FilterText = "shown";
        logger.Start();
        for (var i = 0; i < 1002; i++)
            EngineLog.Info(i == 1 ? "shown" : "hidden");
        Assert.Equal((1000, 2, 1), (logger.AllLogs.Count, logger.AllLogs.First().Id, removed));
    }
}
