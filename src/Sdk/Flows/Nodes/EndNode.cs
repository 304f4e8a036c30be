using System;

namespace Vandrel.KZ.Mediator.Flow;

public sealed class EndNode : Node
{
    public override void Execute(Action<NodeExecutionResult> onExecuted) => Flow.Deactivate(FlowTerminationReason.EndNodeReached);
}
