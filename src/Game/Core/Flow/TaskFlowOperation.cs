namespace Game;

/// <summary>Steps a task tree until it is finished.</summary>
public class TaskFlowOperation : FlowOperationBase
{
    private readonly Task? _task;

    public TaskFlowOperation(Task? task, int priority = 0)
        : this(task, null, priority)
    {
    }

    public TaskFlowOperation(Task? task, string? operationName, int priority = 0)
    {
        _task = task;
        OperationName = operationName;
        Priority = priority;
    }

    public override bool UpdateOperation(float deltaTime)
    {
        if (Holds(out var stillRunning))
            return stillRunning;
        if (_task == null)
        {
            EngineLog.Error("_task == null");
            IsActive = false;
            return false;
        }

        IsActive = !_task.update(deltaTime);
        Progress += deltaTime;
        return IsActive;
    }

    public override void Abort()
    {
        _task?.cancel();
        base.Abort();
    }
}
