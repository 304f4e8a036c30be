using Net.Vandrel.Pelican2.Liveops;

namespace Vandrel.KZ.Mediator.Flow;

/// <summary>Waits until a formula holds.</summary>
public sealed class FilterFormulaNode : BaseFilterNode
{
    public override void Initialize(FlowMachine flow, FlowNodeBase model)
    {
        base.Initialize(flow, model);
        var record = (FlowFilterFormula)model;
        SetDecisions(record.Decisions, record.Default);
        Filters.Add(FlowHelper.Pool.Get<FilterFormula>().Initialize(flow, this, record));
    }
}

public sealed class FilterFormula : BaseFilter
{
    private FormulaWatch? watch;

    public FilterFormula Initialize(FlowMachine flow, Node parentNode, FlowFilterFormula model)
    {
        Initialize(flow, parentNode, model.Filter);
        return this;
    }

    public override bool Check()
    {
        if (base.Check())
            return true;
        watch ??= new FormulaWatch(Flow, Formula, ParentNode);
        return false;
    }

    public override void Reset()
    {
        watch?.Dispose();
        watch = null;
        base.Reset();
    }
}
