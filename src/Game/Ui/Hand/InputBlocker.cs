namespace Game;

/// <summary>
/// Keeps the player from all screens behind it. It takes the press as well as the click, so that a button that was
/// pressed before it came is not clicked through it.
/// </summary>
public sealed class InputBlocker : Component, IPointerDown, IPointerClick
{
    public void OnPointerDown(PointerEvent pointer) { }

    public void OnPointerClick(PointerEvent pointer) { }

    /// <summary>The keys still reach the control that was used last.</summary>
    protected override void OnEnabled() => Focus.Current = null;
}
