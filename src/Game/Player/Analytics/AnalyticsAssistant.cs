namespace Game;

/// <summary>Where features say what the player has done: they register a monitor, which is kept here until it has its say.</summary>
public class AnalyticsAssistant : MonoService<AnalyticsAssistant>
{
    private readonly List<EventMonitor> _monitors = [];

    /// <summary>Those that still wait for the end of what they watch.</summary>
    public IReadOnlyList<EventMonitor> Monitors => _monitors;

    /// <summary>Most monitors are dispatched before this returns. Whatever fails in one is logged, and never reaches the caller.</summary>
    /// <param name="pars">The monitor's record of arguments, if it has one.</param>
    public void RegisterEventMonitor<T>(params object?[] pars) where T : EventMonitor, new()
    {
        var monitor = new T();
        _monitors.Add(monitor);
        if (!monitor.Guard(() => monitor.Initialize(this, pars)))
            DestroyMonitor(monitor);
    }

    public void DispatchMonitor(EventMonitor? monitor)
    {
        if (monitor == null || !_monitors.Remove(monitor))
        {
            Log.Error($"Attempted to dispatch event monitor {(monitor == null ? "NULL" : monitor.GetEventId)} that was not registered with AnalyticsAssistant.");
            return;
        }

        monitor.Guard(monitor.DoFinalDataOperations);
        monitor.Guard(() => DataAssistant.Instance.DispatchEventFromMonitor(monitor));
        monitor.DeInitialize();
    }

    /// <summary>Its event is never sent.</summary>
    public void DestroyMonitor(EventMonitor monitor)
    {
        _monitors.Remove(monitor);
        monitor.DeInitialize();
    }

    /// <summary>For a level that was left, a video that was broken off, an offer that came to nothing: their end will not come.</summary>
    /// <param name="except">The one that takes their place.</param>
    public void DestroyMonitors<T>(T? except = null) where T : EventMonitor =>
        _monitors.FindAll(monitor => monitor is T && monitor != except).ForEach(DestroyMonitor);

    public void ClearMonitors() => DestroyMonitors<EventMonitor>();

    protected override void OnDestroyed()
    {
        ClearMonitors();
        base.OnDestroyed();
    }
}
