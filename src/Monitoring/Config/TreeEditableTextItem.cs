using KZClient.Mediator.Monitoring.ScrollData;
using Vandrel.KZ.Bundles.Config.Variables;
using Vandrel.KZ.Bundles.Variables;
using Composite = Vandrel.KZ.KZMonitoring.KZCompositeConfigValue;

namespace Vandrel.KZ.Mediator.Monitoring;

/// <summary>A value that can be edited.</summary>
public sealed class TreeEditableTextItem : ValueRow
{
    [Required] private LayoutElement NameSize;
    [Required] private Text ValueText;
    [Required] private SceneObject TextItems;
    [Required] private NodeEditBlock EditBlock;

    private string rawValueText = "";
    private Composite? compositeValue;

    /// <summary>Tells whether the text is taken.</summary>
    public Func<RuntimeConfigNode, string, bool>? OnEditValue { get; set; }

    public Action? OnClearValue { get; set; }

    [Runtime]
    public bool IsEditing
    {
        get => EditBlock.SceneObject.Active && !TextItems.Active;
        set
        {
            EditBlock.SceneObject.Active = value;
            TextItems.Active = !value;
        }
    }

    [Runtime]
    public override float Height
    {
        set
        {
            base.Height = value;
            ValueText.Size = TextControl.Size;

            // A long value must not push its name out of the row.
            NameSize.Min = NameSize.Min with { X = 0 };
            NameSize.Min = NameSize.Min with { X = Layout.PreferredSize(TextControl.RectTransform, Axis.Horizontal) };
        }
    }

    public override void Enable()
    {
        base.Enable();
        IsEditing = false;
    }

    public void SetConfigNode(Composite compositeValue, int fontSize, float itemHeight, float shift)
    {
        this.compositeValue = compositeValue;
        rawValueText = ConfigVariableUtils.GetStringValue(compositeValue.InEffect) ?? "";
        SetValue(compositeValue.Config?.Name + ": ", shift);
        ValueText.Value = $"<color=blue>{rawValueText}</color>";
        ShowLayers(fontSize, itemHeight, shift, lines =>
        {
            var hasValue = lines.BuildTestVariable(compositeValue.ConfigTestVariable, false);
            hasValue |= lines.BuildExperiments(compositeValue.Experiment, hasValue);
            hasValue |= lines.BuildNevrin(compositeValue.Nevrin, hasValue);
            hasValue |= lines.BuildMutations(compositeValue.Mutation, hasValue);
            if (hasValue)
                lines.BuildOriginalValue(compositeValue.Config);
        });
    }

    [Operation] public void OnEditClick()
    {
        IsEditing = !IsEditing;
        if (IsEditing)
            EditBlock.Initialize(rawValueText, compositeValue!.InEffect, Save, () => IsEditing = false, OnClearValue);
    }

    private void Save()
    {
        if (compositeValue!.Config is { } node && OnEditValue?.Invoke(node, EditBlock.GetValue()) == true)
            IsEditing = false;
        else
            EditBlock.Refuse();
    }
}
