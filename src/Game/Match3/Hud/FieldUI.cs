namespace Game;

/// <summary>The screen around the board. It offers the boosters that the player has come to know.</summary>
public class FieldUI : Component
{
    /// <summary>How much of the shade is left when it goes out.</summary>
    private const float LastOfTheShade = 0.1f;

    /// <summary>Darkens everything while a booster has the stage.</summary>
    [Required]
    public CanvasGroup boostOverlay;

    [Required]
    public SceneObject boostButtonArrow;

    [Required]
    public SceneObject boostButtonSuperVolley;

    [Required]
    public SceneObject boostButtonSuperCharmStar;

    [Required]
    public SceneObject boostButtonCharmBomb;

    public static FieldUI main { get; private set; } = null!;

    public IEnumerator<Wait> ShowBoostOverlay(float fadeDuration)
    {
        boostOverlay.SceneObject.Active = true;
        boostOverlay.Transform.SetAsLastSibling();
        yield return Wait.For(boostOverlay.Fade(0, 1, fadeDuration));
    }

    public IEnumerator<Wait> HideBoostOverlay(float fadeDuration)
    {
        yield return Wait.For(boostOverlay.Fade(1, LastOfTheShade, fadeDuration));
        RemoveBoostOverlay();
    }

    protected override void OnCreated() => main = this;

    protected override void OnEnabled()
    {
        // The last level may have been left in the middle of a booster's show.
        RemoveBoostOverlay();
        boostButtonArrow.Active = !Boost.IsLocked(Boost.Type.IGBArrow);
        boostButtonSuperVolley.Active = !Boost.IsLocked(Boost.Type.IGBSuperVolley);
        boostButtonSuperCharmStar.Active = !Boost.IsLocked(Boost.Type.IGBSuperCharmStar);
        boostButtonCharmBomb.Active = !Boost.IsLocked(Boost.Type.IGBCharmBomb);
    }

    private void RemoveBoostOverlay()
    {
        boostOverlay.Alpha = 0;
        boostOverlay.SceneObject.Active = false;
    }
}
