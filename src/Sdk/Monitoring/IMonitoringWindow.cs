using System;
using Vandrel.KZ.General;

namespace Vandrel.KZ.Mediator.Monitoring;

/// <summary>The panel, as the SDK sees it. It stands on the template "CanvasMonitoring".</summary>
public interface IMonitoringWindow
{
    bool IsOpened { get; }

    void Open();
}

/// <summary>Asks for the panel's password. It stands on the template "LoginMonitoring", and goes by itself.</summary>
public interface IMonitoringLogin
{
    void Initialize(DebugSettings debugSettings, Action onLogin);
}
