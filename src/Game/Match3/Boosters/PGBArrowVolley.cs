namespace Game;

/// <summary>A volley of three arrows, before the first move.</summary>
public sealed class PGBArrowVolley : Component, IPreGameBoostLogic
{
    private const int Arrows = 3;

    [Required]
    private SceneObject arrowTemplate;

    public IEnumerator<Wait> BoosterRountine()
    {
        var volley = new Volley(this, arrowTemplate);
        yield return Wait.For(volley.Shoot(Volley.ChooseTargets(Boost.Type.PGBArrowVolley, Arrows, mayHitTwice: true)));
        SessionAssistant.main.startTurnWithBoost = true;
        yield return volley.UntilOver();
        Destroy(SceneObject);
    }
}
