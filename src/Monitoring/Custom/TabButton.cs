namespace Vandrel.KZ.Mediator.Monitoring;

/// <summary>A button that does something else each time it comes from the pool.</summary>
public abstract class PooledButton : PoolObject
{
    [Required] private Button button;

    public override void ResetState() => button.OnClick.RemoveAllListeners();

    protected void Init(string name, Action onClick)
    {
        if (button.GetComponentInChildren<Text>(includeInactive: true) is Text label)
            label.Value = name;
        button.OnClick.AddListener(onClick);
    }
}

/// <summary>Leads to a page of the game's.</summary>
public sealed class TabHeader : PooledButton
{
    public new void Init(string name, Action onClick) => base.Init(name, onClick);
}

/// <summary>Calls the game.</summary>
public sealed class TabButton : PooledButton
{
    public void Init(TabButtonDefinition tabButtonDefinition) => Init(tabButtonDefinition.Text, tabButtonDefinition.OnClick);
}

/// <summary>A heading on a page of the game's.</summary>
public sealed class TabDelimiter : PoolObject
{
    [Required] private Text delimiterText;

    public void Init(string text) => delimiterText.Value = text;
}
