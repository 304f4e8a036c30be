namespace Vandrel.KZ.Mediator.Monitoring;

/// <summary>A line of text, as large as it needs to be.</summary>
public class TextSceneObject : PoolObject
{
    [Required] private Text text;
    [Required] private SizeFitter sizeFitter;

    public Text Text => text;

    public SizeFitter SizeFitter => sizeFitter;

    public void SetValue(string value) => text.Value = value;

    public void SetPosition(Alignment alignment) => text.Align = alignment;

    public override void ResetState()
    {
        SetPosition(Alignment.Left);
        sizeFitter.Width = true;
        sizeFitter.Height = true;
    }
}
