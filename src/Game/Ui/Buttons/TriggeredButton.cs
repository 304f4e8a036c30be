namespace Game;

/// <summary>A button that can be clicked once each time it appears.</summary>
public class TriggeredButton : Button
{
    private bool isPressed;

    protected override void OnEnabled()
    {
        base.OnEnabled();
        isPressed = false;
    }

    protected override void Submit()
    {
        if (!IsUsable || isPressed)
            return;
        isPressed = true;
        Click();
    }
}
