using System.Collections.Generic;
using Engine;

namespace Game;

/// <summary>Drops a charm bomb on the piece that the player taps, and sets it off.</summary>
public class IGBCharmBomb : IBoosterLogic
{
    private const float FuseTime = 1.5f;
    private const float BlastTime = 2;

    protected override IEnumerator<Wait> ActivateRoutine()
    {
        ShowOverlayOnNonTargetSlots(Boost.Type.IGBCharmBomb);
        return Aim(Boost.Type.IGBCharmBomb, Drop);
    }

    private IEnumerator<Wait> Drop(Slot target)
    {
        Commit();
        Spend(Boost.Type.IGBCharmBomb);
        var bomb = FieldAssistant.main.AddPowerup(target.coord, nameof(CharmBomb), sendExistingChipToPowerup: true)!;
        yield return Wait.Seconds(FuseTime);
        bomb.DestroyChip(forced: false, isCaptureBombBlast: true, isCaptureBombTarget: false);
        HandOverTurn();
        yield return Wait.Seconds(BlastTime);
        isEffectPlaying = false;
    }
}
