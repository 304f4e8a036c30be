namespace Game;

/// <summary>Lets a golden charm go on glittering once it has come.</summary>
public sealed class GoldCharmIconAnimation : Component
{
    public string IdleAnimationName = "GoldenCharmOn";

    /// <summary>The clip with which it comes calls it.</summary>
    [Operation] public void OnTransitionToIdle()
    {
        if (GetComponent<ClipPlayer>() is ClipPlayer player)
            player.Play(IdleAnimationName);
    }
}
