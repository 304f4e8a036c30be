namespace Game;

/// <summary>A piece that is no charm: no level asks for it, but whatever flies over the board from afar may hit it.</summary>
public abstract class GardenChip : IChipLogic
{
    public override string GetChipType() => GetType().Name;

    public override int GetPotencial() => 1;

    public override int GetCharmStarTargetPriority() => -1;

    public override int GetCRBTargetPriority() => -1;

    public override bool CanBeTargetOfBoost(Boost.Type boost) =>
        boost is Boost.Type.IGBArrow or Boost.Type.IGBSuperVolley or Boost.Type.PGBArrowVolley or Boost.Type.CRBLineClear;

    /// <summary>A match under goo, or of special pieces, does nothing to what stands beside it.</summary>
    protected bool IsSpared()
    {
        var head = chip.solution?.head;
        if (head == null || head == chip || (head.collectableChip != null && !head.isGooEffected))
            return false;

        // The next hit may come from something that is no match.
        chip.solution = null;
        return true;
    }

    /// <summary>Until blockers that want the piece first have had it.</summary>
    protected IEnumerator<Wait> WaitForBlockers()
    {
        while (SessionAssistant.main.GetBlockAnimationPriority(chip) > 0)
            yield return Wait.Frame;
    }

    /// <summary>Without leaving anything behind.</summary>
    protected IEnumerator<Wait> Vanish(bool isCaptureBombTarget)
    {
        if (!isCaptureBombTarget)
            yield return Wait.For(PlayToEnd("Destroying"));
        LeaveCell();
    }

    protected IEnumerator<Wait> PlayToEnd(string clip)
    {
        chip.Play(clip);
        while (chip.IsPlaying(clip))
            yield return Wait.Frame;
    }

    /// <summary>The cell is free before the piece has quite gone.</summary>
    protected void LeaveCell()
    {
        chip.busy = false;
        chip.ParentRemove();
        SessionAssistant.ReshadingRequested = true;
    }
}
