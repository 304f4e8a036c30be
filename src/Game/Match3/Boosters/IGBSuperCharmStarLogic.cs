namespace Game;

/// <summary>Shows the stronger star on the bonus bar, and shoots it at the colour that the player taps. No piece falls, so no turn follows.</summary>
public class IGBSuperCharmStarLogic : IBoosterLogic
{
    protected override IEnumerator<Wait> ActivateRoutine()
    {
        ShowOverlayOnNonTargetSlots(Boost.Type.IGBSuperCharmStar);
        isStartingEffectPlaying = true;
        yield return Wait.For(MatchMeter.main.ActivateSuperCharmStar());
        isStartingEffectPlaying = false;
        yield return Wait.For(Aim(Boost.Type.IGBSuperCharmStar, Shoot));
    }

    protected override void OnDisabled()
    {
        base.OnDisabled();
        if (MatchMeter.main != null)
            MatchMeter.main.DeactivateSuperCharmStar();
    }

    private IEnumerator<Wait> Shoot(Slot target)
    {
        Commit();
        Spend(Boost.Type.IGBSuperCharmStar);
        yield return Wait.For(MatchMeter.main.ShootSuperStar(target.chip!.id));
        isEffectPlaying = false;
        SessionAssistant.main.StartHint();
    }
}
