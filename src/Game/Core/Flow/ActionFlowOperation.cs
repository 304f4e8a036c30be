namespace Game;

/// <summary>Runs one callback, once.</summary>
public class ActionFlowOperation : FlowOperationBase
{
    private readonly Action? _action;

    public ActionFlowOperation(Action? action, int priority = 0, string? operationName = null)
    {
        _action = action;
        Priority = priority;
        OperationName = operationName;
    }

    public override bool UpdateOperation(float deltaTime)
    {
        if (Holds(out var stillRunning))
            return stillRunning;
        if (_action == null)
        {
            EngineLog.Error("_action == null");
            IsActive = false;
            return false;
        }

        if (IsStarted)
            return IsActive;
        try
        {
            IsActive = true;
            _action();
            Progress += deltaTime;
        }
        finally
        {
            // Even if the callback has failed: it never runs again, so an active operation would hold its queue and its locks for ever.
            IsActive = false;
        }

        return false;
    }
}
