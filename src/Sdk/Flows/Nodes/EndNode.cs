using System;

namespace Vandrel.KZ.Mediator.Flow;

/// <summary>Where a flow ends.</summary>
public sealed class EndNode : Node
{
    public override void Execute(Action<NodeExecutionResult> onExecuted) => Flow.Deactivate(FlowTerminationReason.EndNodeReached);
}
