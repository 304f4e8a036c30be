using Net.Vandrel.Pelican.Common;
using Vandrel.KZ.Mediator.Analytics;
using Vandrel.KZ.Mediator.Pool;

namespace Vandrel.KZ.Mediator.Flow;

/// <summary>One thing that a filter node waits for.</summary>
public abstract class BaseFilter : IPoolable
{
    protected FlowMachine Flow { get; private set; } = null!;

    protected Node ParentNode { get; private set; } = null!;

    protected Formula Formula { get; private set; } = null!;

    public void BeforeReturnToPool() => Reset();

    /// <summary>Whether the flow may pass now.</summary>
    public virtual bool Check() => Flow.ExecuteBoolFormula(Formula);

    /// <summary>Whether the flow may pass because of this event.</summary>
    public virtual bool ProcessEvent(long eventId, AnalyticsCustomVariables? customVariables) => false;

    public virtual void Reset() => (Flow, ParentNode, Formula) = (null!, null!, null!);

    public void SetFormula(ushort formulaId) => Formula = Flow.GetFormula(formulaId);

    protected void Initialize(FlowMachine flow, Node parentNode, ushort formulaId)
    {
        (Flow, ParentNode) = (flow, parentNode);
        SetFormula(formulaId);
    }
}
