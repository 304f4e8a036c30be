namespace Engine;

/// <summary>Does something when it is clicked.</summary>
public class Button : Control, IPointerClick
{
    public EventList OnClick { get; } = new();

    public virtual void OnPointerClick(PointerEvent pointer)
    {
        if (pointer.Button == MouseButton.Left)
            Submit();
    }

    /// <summary>What a finger does: nothing, while the button is locked.</summary>
    public void Click()
    {
        if (IsUsable)
            OnClick.Invoke();
    }

    /// <summary>Both finger and key come this way, so a kind of button that refuses some clicks overrides only this.</summary>
    protected internal override void Submit() => Click();
}
