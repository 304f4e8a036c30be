namespace Game;

/// <summary>
/// Runs what happens on a screen one unit after another, the smallest priority number first. Whatever arrives while a
/// unit runs waits for its end.
/// </summary>
public abstract class FlowQueueOperatorBase
{
    private readonly SharedCore.PriorityQueue<int, FlowOperationBase> _operationsQueue = new();

    /// <summary>Work begins after a rest.</summary>
    public Action? OnStartQueue;

    /// <summary>The last of the queued work is done.</summary>
    public Action? OnCompleted;

    public FlowOperationBase? CurrentOperation { get; private set; }

    /// <summary>The operation begins with the next frame, never at once.</summary>
    public void AddOperation(FlowOperationBase operation) => _operationsQueue.Enqueue(operation.Priority, operation);

    public bool HasQueuedOperations() => _operationsQueue.Any();

    public bool HasCurrentOperation() => CurrentOperation != null;

    public bool HasCurrentOrQueuedOperation() => HasCurrentOperation() || HasQueuedOperations();

    public SharedCore.PriorityQueue<int, FlowOperationBase> GetQueue() => _operationsQueue;

    public void ManualUpdate(float deltaTime)
    {
        if (CurrentOperation == null && HasQueuedOperations())
            OnStartQueue?.Invoke();
        while (true)
        {
            if (CurrentOperation is { } current)
            {
                if (current.UpdateOperation(deltaTime))
                    return;

                // The operation may have cancelled the queue that runs it.
                if (ReferenceEquals(CurrentOperation, current))
                {
                    CurrentOperation = null;
                    if (!HasQueuedOperations())
                    {
                        OnCompleted?.Invoke();
                        return;
                    }
                }
            }

            if (!HasQueuedOperations())
                return;
            CurrentOperation = GetNextOperation();
            if (CurrentOperation == null)
                return;
        }
    }

    public void Pause()
    {
        foreach (var operation in _operationsQueue)
            operation.Pause();
        CurrentOperation?.Pause();
    }

    public void Resume()
    {
        foreach (var operation in _operationsQueue)
            operation.Resume();
        CurrentOperation?.Resume();
    }

    /// <summary>Drops everything. The running operation is brought to its end, so that the locks which hang on it return.</summary>
    public void Cancel()
    {
        foreach (var operation in _operationsQueue)
            operation.CancelOperation();
        _operationsQueue.Clear();
        var running = CurrentOperation;
        CurrentOperation = null;
        running?.Abort();
    }

    /// <summary>For a screen that is left, when nobody else moves its queue on. What waits for a free screen would wait for the curtain.</summary>
    public IEnumerator<Wait> FinishCurrentOperation()
    {
        const float longestWait = 8;
        for (var waited = 0f; waited < longestWait && CurrentOperation?.UpdateOperation(Time.Delta) == true; waited += Time.Delta)
            yield return Wait.Frame;
    }

    public override string ToString() => CurrentOperation?.ToString() ?? "null";

    /// <summary>Takes the next unit of work out of the queue.</summary>
    protected abstract FlowOperationBase? GetNextOperation();
}

/// <summary>Runs everything of one priority together.</summary>
public class FlowQueueOperatorParallel : FlowQueueOperatorBase
{
    protected override FlowOperationBase? GetNextOperation() =>
        HasQueuedOperations() ? new ParallelFlowsOperation(GetQueue().DequeueGroup()) : null;
}

/// <summary>Runs one operation at a time; of equal priorities the one that came last.</summary>
public class FlowQueueOperatorSequential : FlowQueueOperatorBase
{
    protected override FlowOperationBase GetNextOperation() => GetQueue().Dequeue();
}

/// <summary>For owners that let others see their queue.</summary>
public interface IFlowQueueOperator
{
    FlowQueueOperatorBase Operator();
}
