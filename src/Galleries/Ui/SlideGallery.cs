namespace Game;

/// <summary>Lets two screens shove each other, and puts a notch into the screen.</summary>
public sealed class SlideGallery : Component
{
    [Required]
    private RectTransformFlyInComponent map;

    [Required]
    private RectTransformFlyInComponent side;

    [Required]
    private RectTransform notch;

    [Operation] public void ShowSide()
    {
        side.SceneObject.Active = true;
        side.Animate(TweenType.RightToCenter, map.SceneObject);
    }

    [Operation] public void ShowMap() => map.Animate(TweenType.LeftToCenter, side.SceneObject, () => side.SceneObject.Active = false);

    [Operation] public void SwitchNotch()
    {
        notch.SceneObject.Active = !notch.SceneObject.Active;
        World.Current.Screen.Covered = new Insets(0, 0, 0, notch.SceneObject.Active ? notch.SizeDelta.Y : 0);
    }
}
