namespace Game;

/// <summary>Disables a button while too little of it is on the screen, so that nobody presses it by accident.</summary>
public class ButtonVisibilityInteraction : RectTranformVisibility
{
    [Content]
    private Button? m_Button;

    protected override void OnCreated()
    {
        if (m_Button == null)
            m_Button = GetComponent<Button>();
        if (m_Button != null && m_Button.Face != null)
            Rect = m_Button.Face.RectTransform;
        base.OnCreated();
    }

    protected override void OnVisibilityChange(bool visible)
    {
        if (m_Button != null)
            m_Button.Interactable = visible;
    }
}

/// <summary>A <see cref="ButtonVisibilityInteraction"/> under its older name.</summary>
public sealed class ButtonVisibileInteraction : ButtonVisibilityInteraction;
