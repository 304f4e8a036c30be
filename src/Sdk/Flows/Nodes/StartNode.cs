using System;
using Net.Vandrel.Pelican2.Liveops;

namespace Vandrel.KZ.Mediator.Flow;

public sealed class StartNode : Node
{
    public override void Initialize(FlowMachine flow, FlowNodeBase model)
    {
        base.Initialize(flow, model);
        DefaultOut = new Transition(((FlowStart)model).Output);
    }

    public override void Execute(Action<NodeExecutionResult> onExecuted)
    {
        base.Execute(onExecuted);
        Finish();
    }
}
