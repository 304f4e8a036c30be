namespace Game;

/// <summary>A button that gets wider when its label needs it, and is never narrower than it was drawn.</summary>
public sealed class GrowWithLabel : Component, ILayoutElement, ILayoutGroup
{
    [Required]
    public RectTransform Label;

    /// <summary>From here on the label has to get smaller.</summary>
    public float Widest = 744;

    private float usual;

    public LayoutWish Wish(Axis axis)
    {
        if (axis == Axis.Vertical || IsStretched)
            return LayoutWish.None;
        var around = RectTransform.Rect.Width - Label.Rect.Width;
        var width = Math.Clamp(Layout.PreferredSize(Label, axis) + around, usual, Math.Max(usual, Widest));
        return new LayoutWish(width, width);
    }

    public void Arrange(Axis axis)
    {
        if (axis == Axis.Horizontal && !IsStretched)
            RectTransform.SetSize(axis, Wish(axis).Preferred);
    }

    protected override void OnCreated() => usual = RectTransform.Rect.Width;

    protected override void OnEnabled() => Layout.Mark(RectTransform);

    /// <summary>As wide as its place: that is for others to say.</summary>
    private bool IsStretched => RectTransform.Anchors.Min.X != RectTransform.Anchors.Max.X;
}
