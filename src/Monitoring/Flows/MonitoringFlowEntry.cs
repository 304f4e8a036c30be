using Vandrel.KZ.Bundles.Flow;

namespace Vandrel.KZ.Mediator.Monitoring;

/// <summary>A flow, followed for as long as it is shown. An active one unfolds to its step and its variables.</summary>
public sealed class MonitoringFlowEntry : PoolObject
{
    [Required] private Text entryName;
    [Required] private Text statusText;
    [Required] private SceneObject contentToHide;
    [Required] private Text contentText;
    [Required] private DropDownIcon dropDownIcon;
    [Content] private Color activeColor = new(0.1f, 0.8f, 0.1f);

    private KZFlow? flow;
    private bool opened;

    public void SetFlow(KZFlow flow)
    {
        this.flow = flow;
        entryName.Value = $"{flow.Id}. {flow.Name} (Ver. {flow.Version})";
        flow.OnTerminated += OnTerminated;
        flow.OnBeforeStart += Draw;
        flow.OnVariableChanged += OnVariableChanged;
        flow.OnNodeTransitedTo += OnNodeTransitedTo;
        Draw();
    }

    [Operation]
    public void OpenClose()
    {
        if (flow!.State == FlowStateEnum.Active)
            Fold(!opened);
    }

    public override void ResetState()
    {
        Fold(false);
        if (flow == null)
            return;
        flow.OnTerminated -= OnTerminated;
        flow.OnBeforeStart -= Draw;
        flow.OnVariableChanged -= OnVariableChanged;
        flow.OnNodeTransitedTo -= OnNodeTransitedTo;
        flow = null;
    }

    protected override void OnCreated() => Fold(false);

    private static string GetText(KZAbstractFlowVariable flowVariable)
    {
        object? value = flowVariable switch
        {
            KZBoolFlowVariable flag => flag.Value,
            KZDateTimeFlowVariable time => time.Value,
            KZFloat64FlowVariable number => number.Value,
            KZInt64FlowVariable number => number.Value,
            KZStringFlowVariable text => text.Value,
            _ => throw new ArgumentOutOfRangeException(nameof(flowVariable)),
        };
        return value == null ? "null" : FormattableString.Invariant($"{value}");
    }

    private void OnTerminated(TerminationArgs args) => Draw();

    private void OnVariableChanged(string name) => Draw();

    private void OnNodeTransitedTo(KZFlowNode node) => Draw();

    private void Draw()
    {
        var isActive = flow!.State == FlowStateEnum.Active;
        statusText.Value = flow.State.ToString();
        statusText.Color = isActive ? activeColor : Color.Black;
        dropDownIcon.IsVisible = isActive;
        if (!isActive)
        {
            Fold(false);
            return;
        }

        var variables = flow.Variables.Select(variable => $"\t{variable.Key}: {GetText(variable.Value)}");
        contentText.Value = $"Current node: {flow.CurrentNode?.Name ?? "null"}\nVariables:\n{string.Join('\n', variables)}";
    }

    private void Fold(bool isOpen)
    {
        opened = contentToHide.Active = isOpen;
        dropDownIcon.IsUnfold = isOpen;
    }
}
