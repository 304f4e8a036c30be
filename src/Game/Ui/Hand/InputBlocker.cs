namespace Game;

/// <summary>
/// Keeps the player from all screens behind it. It takes the press as well as the click, so that a button that was
/// pressed before it came is not clicked through it.
/// </summary>
public sealed class InputBlocker : Component, IPointerDown, IPointerClick
{
    public void OnPointerDown(PointerEvent pointer) { }

    public void OnPointerClick(PointerEvent pointer) { }

    protected override void OnEnabled()
    {
        // The keys still reach the control that was used last, unless they belong to what covers the whole game.
        if (!Input.IsCovered)
            Focus.Current = null;
    }
}
