using System;
using Vandrel.KZ.Core;

namespace Vandrel.KZ.Mediator.Monitoring.Logger;

/// <summary>Which lines of one source a tester wants to see.</summary>
public sealed class MonitorLoggerSource(KZLogSources logSource, Action updated)
{
    public KZLogSources LogSource { get; set => Change(ref field, value); } = logSource;

    public bool AllowInfoLogs { get; set => Change(ref field, value); } = true;

    public bool AllowWarningLogs { get; set => Change(ref field, value); } = true;

    public bool AllowErrorLogs { get; set => Change(ref field, value); } = true;

    public bool IsActive { get; set => Change(ref field, value); } = true;

    private void Change<T>(ref T member, T value)
    {
        member = value;
        updated();
    }
}
