namespace Game;

/// <summary>How the piece goes: to the targets if the level asks for it, else it pops where it stands.</summary>
public partial class SimpleChip
{
    private const float FlyTime = 0.6f;
    private const int HighestTargetSound = 5;

    public override IEnumerator<Wait> DestroyingRoutine(bool forced, bool isCaptureBombTarget)
    {
        chip.busy = true;
        yield return Wait.Seconds(0.05);
        if (CanPopBubble)
            yield return Wait.For(PopBubble(putPieceBackInstantly: false));
        yield return Wait.Frame;
        var session = SessionAssistant.main;
        if (IsHeldBack())
            chip.Play("Held");
        while (IsHeldBack())
            yield return Wait.Frame;
        if (!chip.Destroying)
        {
            chip.Play("Awake");
            yield break;
        }

        if (IsCollectableNow() && IsTarget(collectable!.type) && TargetAreaInGame.main is var area && area != null)
            yield return Wait.For(FlyTo(area));
        else
            yield return Wait.For(Pop());

        bool IsHeldBack() => (session.isChipDestroyPaused() && !forced) || session.GetBlockAnimationPriority(chip) > 0;
    }

    private IEnumerator<Wait> FlyTo(TargetAreaInGame area)
    {
        if (chip.solution is { } solution)
        {
            PlayTargetSound(solution);
            ShowMatchCount(solution);
        }

        if (!chip.dontPlayMatchPop)
        {
            chip.Play("DestroyingPop");
            while (chip.IsPlaying("DestroyingPop"))
                yield return Wait.Frame;
        }

        chip.busy = false;
        chip.ParentRemove();
        using var flight = SessionAssistant.TakeFlight();
        chip.Play("DestroyingFly");
        yield return Wait.For(SceneObject.FlyToTarget(collectable!.type, FlyTime, scale: 1));
        area.Arrive(collectable.type, collectable.GetCollectionValue());
        Destroy(SceneObject);
    }

    private IEnumerator<Wait> Pop()
    {
        if (chip.solution is { } solution)
        {
            if (IsCollectableNow() && solution is { isMatchCountAnimPlayed: false, chips.Count: > 0 })
            {
                FieldAssistant.main.ShowMatchCountCharmBraceletAnim(
                    solution.CalculateCenterPos(), Game3Utility.CalculateCollectionCountOfCharmBraceletForDisplay(solution.chips));
            }

            if (!solution.IsSpecialMatch() && !solution.isMatchSFXPlayed)
            {
                AudioAssistant.Shot("Match", interval: 1, clipIndex: solution.cascadeLevel);
                solution.isMatchSFXPlayed = true;
            }
        }

        chip.Play("Destroying");
        yield return Wait.Seconds(0.2);
        chip.busy = false;
        chip.ParentRemove();
        Destroy(SceneObject);
    }

    /// <summary>Each match that counts sounds one step higher than the one before.</summary>
    private static void PlayTargetSound(Solution solution)
    {
        if (solution.pattern == null || solution.isMatchSFXPlayed || solution.IsSpecialMatch())
            return;
        var session = SessionAssistant.main;
        AudioAssistant.Shot("MatchTarget" + Math.Min(session.TargetCascadeLevel + 1, HighestTargetSound));
        AudioAssistant.Shot("Match", interval: 1, clipIndex: solution.cascadeLevel);
        solution.isMatchSFXPlayed = true;
        session.TargetCascadeLevel++;
    }

    private static void ShowMatchCount(Solution solution)
    {
        if (solution.isMatchCountAnimPlayed || solution.chips.Count == 0)
            return;
        solution.chips.RemoveAll(static chip => chip == null || !chip.Destroying);
        FieldAssistant.ShowMatchCount(
            solution.CalculateCenterPos(),
            Game3Utility.CalculateCollectionCountOfChipsForDisplay(solution.chips),
            Game3Utility.CalculateCollectionCountOfCharmBraceletForDisplay(solution.chips));
        solution.isMatchCountAnimPlayed = true;
    }
}
