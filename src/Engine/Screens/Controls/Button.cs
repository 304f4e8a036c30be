namespace Engine;

/// <summary>Does something when it is clicked.</summary>
public class Button : Control, IPointerClick
{
    public EventList OnClick { get; } = new();

    public virtual void OnPointerClick(PointerEvent pointer)
    {
        if (pointer.Button == MouseButton.Left)
            Click();
    }

    /// <summary>What a finger does: nothing, while the button is locked.</summary>
    public void Click()
    {
        if (IsUsable)
            OnClick.Invoke();
    }

    protected internal override void Submit() => Click();
}
