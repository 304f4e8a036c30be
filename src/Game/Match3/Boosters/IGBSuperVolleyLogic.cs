using System.Collections.Generic;
using System.Linq;
using Engine;

namespace Game;

/// <summary>Five arrows that find their own targets. They are drawn one after the other and shot together.</summary>
public class IGBSuperVolleyLogic : IBoosterLogic
{
    private const int Arrows = 5;
    private const float delayBetweenArrows = 0.2f;
    private const float ArrowIntroTime = 0.9f;
    private const float ArrowOutroTime = 0.1f;

    private int _shootingArrows;

    [Required]
    public SceneObject arrowTemplate;

    protected override IEnumerator<Wait> ActivateRoutine()
    {
        // A tutorial that waits for the booster to be picked needs one frame to see it.
        isEffectPlaying = true;
        ControlAssistant.main.EnableUIInput(false);
        yield return Wait.Frame;
        Commit();
        Spend(Boost.Type.IGBSuperVolley);

        var targets = ChooseTargets();
        var duration = (delayBetweenArrows * (targets.Count - 1)) + ArrowIntroTime + ArrowOutroTime;
        for (var i = 0; i < targets.Count; i++)
            StartRoutine(ShootArrow(targets[i], delayBetweenArrows * i, duration));
        yield return Wait.Seconds(duration);
        targets.ForEach(static target => IGBArrowLogic.ArrowCrush(target));
        HandOverTurn();
        while (_shootingArrows > 0)
            yield return Wait.Frame;
        yield return Wait.Seconds(0.35);
        isEffectPlaying = false;
    }

    /// <summary>What the level asks for comes first; arrows that are left take any piece.</summary>
    private static List<Slot> ChooseTargets()
    {
        var targets = Pick(Slot.GetFiltered(static slot => CanBeTarget(slot, Boost.Type.IGBSuperVolley)), Arrows);
        if (targets.Count < Arrows)
            targets.AddRange(Pick(Slot.all.Except(targets).Where(HoldsOtherPiece), Arrows - targets.Count));
        return targets;

        static List<Slot> Pick(IEnumerable<Slot> slots, int count) => [.. slots.OrderBy(static _ => SessionAssistant.rnd.Next()).Take(count)];

        static bool HoldsOtherPiece(Slot slot) =>
            slot.chip != null && slot.chip.collectableChip != null && !LevelProfile.Main!.IsTarget(slot.chip.collectableChip, isForCollection: true);
    }

    private IEnumerator<Wait> ShootArrow(Slot target, float initialDelay, float duration)
    {
        _shootingArrows++;
        yield return Wait.Seconds(initialDelay);
        var arrow = IGBArrowLogic.ShowArrow(arrowTemplate, target, autoPlayOutro: false);
        yield return Wait.Seconds(duration - initialDelay - ArrowOutroTime);
        arrow.Play("Outro");
        yield return Wait.Seconds(ArrowOutroTime);
        Destroy(arrow.SceneObject);
        _shootingArrows--;
    }
}
