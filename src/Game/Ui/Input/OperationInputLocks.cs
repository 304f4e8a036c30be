namespace Game;

/// <summary>Wraps an operation, to run one action when it starts and another when it ends. Queue this instead of the operation.</summary>
public class OperationStartCompleteAdapter : FlowOperationBase
{
    private readonly FlowOperationBase? _operation;

    public OperationStartCompleteAdapter(FlowOperationBase? operation, Action? onStart, Action? onComplete)
    {
        _operation = operation;
        OperationName = "OperationStartCompleteAdapter";
        if (operation == null)
            return;
        operation.OnStarted += onStart;
        operation.OnFinished += onComplete;
    }

    public override bool UpdateOperation(float deltaTime) => _operation != null && _operation.UpdateOperation(deltaTime);

    public override void Abort()
    {
        _operation?.Abort();
        base.Abort();
    }

    protected override void OnOperationCanceled()
    {
        base.OnOperationCanceled();
        _operation?.CancelOperation();
    }
}

/// <summary>Keeps the player from the map's buttons while an operation runs.</summary>
public sealed class OperationMapUIInputLockAdapter : OperationStartCompleteAdapter
{
    public OperationMapUIInputLockAdapter(FlowOperationBase operation)
        : base(
            operation,
            MessengerEvents.ControlAssistant.LockMapButtonInput.Broadcast,
            MessengerEvents.ControlAssistant.UnlockMapButtonInput.Broadcast)
    {
        OperationName = " OperationMapUIInputLockAdapter " + operation.OperationName;
        Priority = operation.Priority;
    }
}

/// <summary>Keeps the player from the screens while an operation runs.</summary>
public sealed class OperationInputLockAdapter : OperationStartCompleteAdapter
{
    public OperationInputLockAdapter(FlowOperationBase operation)
        : base(operation, null, null)
    {
        OperationName = " OperationInputLockAdapter " + operation.OperationName;
        Priority = operation.Priority;
        UIInputLock.TieTo(operation);
    }
}

/// <summary>Keeps the player from the screens for a while.</summary>
public sealed class OperationInputLockForSeconds : FlowOperationBase
{
    private readonly float _initialTime;
    private float _currentTime;

    public OperationInputLockForSeconds(int priority, float initialTime)
    {
        Priority = priority;
        OperationName = "OperationInputLockForSeconds";
        _initialTime = _currentTime = initialTime;
        UIInputLock.TieTo(this);
    }

    public override bool UpdateOperation(float deltaTime)
    {
        _currentTime -= deltaTime;
        return IsActive = _currentTime >= 0;
    }

    public override string ToString() => FormattableString.Invariant(
        $"{base.ToString()}\n OperationInputLockForSeconds initial: {_initialTime} current time: {_currentTime}");
}

/// <summary>Keeps the player from the screens as long as a condition holds.</summary>
public class OperationInputLockWhileCondition : FlowOperationBase
{
    private readonly Func<bool>? _predicate;

    public OperationInputLockWhileCondition(int priority, Func<bool>? predicate)
    {
        Priority = priority;
        OperationName = "OperationInputLockWhileCondition";
        _predicate = predicate;
        UIInputLock.TieTo(this);
    }

    public override bool UpdateOperation(float deltaTime) => IsActive = _predicate?.Invoke() == true;
}

/// <summary>Like <see cref="OperationInputLockWhileCondition"/>: in spite of its name, it ends when the condition turns false.</summary>
public sealed class OperationInputLockUntil : OperationInputLockWhileCondition
{
    public OperationInputLockUntil(int priority, Func<bool>? predicate)
        : base(priority, predicate)
    {
        OperationName = null;
    }
}

/// <summary>Keeps the player from the screens until an event is broadcast, which may happen while the operation still waits in the queue.</summary>
public sealed class OperationInputLockUntilMessengerEvent : FlowOperationBase
{
    private readonly string _eventToListen;
    private bool _messageReceived;

    public OperationInputLockUntilMessengerEvent(int priority, string eventToListen)
    {
        Priority = priority;
        _eventToListen = eventToListen;
        UIInputLock.TieTo(this);
        Messenger.AddListener(eventToListen, StopWaiting);
        OnCanceled += StopWaiting;
    }

    public override bool UpdateOperation(float deltaTime) => IsActive = !_messageReceived;

    private void StopWaiting()
    {
        _messageReceived = true;
        Messenger.RemoveListener(_eventToListen, StopWaiting);
    }
}

/// <summary>A claim on the screens that lives as long as an operation, and a frame longer.</summary>
internal static class UIInputLock
{
    public static void TieTo(FlowOperationBase operation)
    {
        Claims.Claim? hold = null;
        operation.OnStarted += () => hold = ControlAssistant.main.HoldUIInput();
        operation.OnFinished += () =>
        {
            // A queue may end together with the scene, and then there is no next frame to wait for.
            if (ControlAssistant.main != null && ControlAssistant.main.SceneObject.ActiveInHierarchy)
                ControlAssistant.main.StartRoutine(ReleaseNextFrame(hold));
            else
                hold?.Dispose();
        };
    }

    private static IEnumerator<Wait> ReleaseNextFrame(Claims.Claim? hold)
    {
        using (hold)
            yield return Wait.Frame;
    }
}
