namespace Game;

/// <summary>A volley of five arrows, in the middle of a level.</summary>
public class IGBSuperVolleyLogic : IBoosterLogic
{
    private const int Arrows = 5;

    [Required]
    public SceneObject arrowTemplate;

    protected override IEnumerator<Wait> ActivateRoutine()
    {
        // A tutorial that waits for the booster to be picked needs one frame to see it.
        isEffectPlaying = true;
        BlockInput();
        yield return Wait.Frame;
        Commit();
        Spend(Boost.Type.IGBSuperVolley);

        var volley = new Volley(this, arrowTemplate);
        yield return Wait.For(volley.Shoot(Volley.ChooseTargets(Boost.Type.IGBSuperVolley, Arrows, mayHitTwice: false)));
        StartTurnWithoutMove();
        yield return volley.UntilOver();
        yield return Wait.Seconds(0.35);
        isEffectPlaying = false;
    }
}
