namespace Game;

/// <summary>Runs several operations in parallel, and is done when the last of them is.</summary>
public class ParallelFlowsOperation : FlowOperationBase
{
    private readonly List<FlowOperationBase?> _operations;

    public ParallelFlowsOperation(IEnumerable<FlowOperationBase> operations, string? operationName = null)
    {
        _operations = [.. operations];
        Priority = _operations.FirstOrDefault()?.Priority ?? 0;
        OperationName = operationName
            ?? nameof(ParallelFlowsOperation) + string.Concat(_operations.Select(operation => " , " + operation?.OperationName));
    }

    public override bool UpdateOperation(float deltaTime)
    {
        if (Holds(out var stillRunning))
            return stillRunning;
        for (var i = _operations.Count - 1; i >= 0; i--)
        {
            if (_operations[i] == null)
                EngineLog.Error("Found null operation in ParallelGroupedOperation");
            var goesOn = _operations[i]?.UpdateOperation(deltaTime) == true;

            // A member may have cancelled the queue, and the whole group with it.
            if (_operations.Count == 0)
                break;
            if (!goesOn)
                _operations.RemoveAt(i);
        }

        IsActive = _operations.Count > 0;
        Progress += deltaTime;
        return IsActive;
    }

    public override void Abort()
    {
        foreach (var operation in _operations)
            operation?.Abort();
        _operations.Clear();
        base.Abort();
    }

    public override string ToString() => base.ToString() + string.Concat(_operations.Select(operation => operation + "\n"));

    protected override void OnOperationCanceled()
    {
        base.OnOperationCanceled();
        foreach (var operation in _operations.ToList())
            operation?.CancelOperation();
    }
}
