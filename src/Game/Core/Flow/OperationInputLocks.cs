using System;
using System.Collections.Generic;
using Engine;

namespace Game;

/// <summary>Does something when an operation starts and when it ends. Queue it in the operation's place.</summary>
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

    public override void Abort() => _operation?.Abort();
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

/// <summary>A claim on the screens that lives as long as an operation, and a frame longer.</summary>
internal static class UIInputLock
{
    public static void TieTo(FlowOperationBase operation)
    {
        Claims.Claim? hold = null;
        operation.OnStarted += () => hold = ControlAssistant.main.HoldUIInput();
        operation.OnFinished += () => ControlAssistant.main.StartRoutine(ReturnNextFrame(hold));
    }

    private static IEnumerator<Wait> ReturnNextFrame(Claims.Claim? hold)
    {
        using (hold)
            yield return Wait.Frame;
    }
}
