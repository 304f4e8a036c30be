namespace Game;

/// <summary>Up to three stars. Its animator has the number "StarCount", and the triggers "Awarded" for new ones and "Initialize" for old ones.</summary>
public sealed class SELevelStars : Component
{
    [Required]
    private Animator animator;

    [Runtime]
    public int starCount { get; private set; }

    public void Refresh(int count, bool playAwardedAnim)
    {
        starCount = count;
        animator.SetInteger("StarCount", count);
        animator.SetTrigger(playAwardedAnim ? "Awarded" : "Initialize");
    }
}
