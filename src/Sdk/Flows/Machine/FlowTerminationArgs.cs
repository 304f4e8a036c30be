namespace Vandrel.KZ.Mediator.Flow;

public enum FlowTerminationReason : byte
{
    EndNodeReached,
    StoppedManually,
    MaxCycleTransitionsOverflow,
    RemovedFromServer,
    FlowModelUpdated,
    UsedTraitsOrEventsDoNotExist,
    FlowModelIsIncompatibleWithCurrentAppVersion,
    FlowFilesCorruptedOrNotExists,
}

/// <summary>Why a machine has stopped.</summary>
public readonly record struct FlowTerminationArgs(FlowTerminationReason Reason);
