namespace Game;

/// <summary>
/// What others ask a blocker. Unless a kind says otherwise it fills its cell like a wall: no piece gets in, and a match
/// beside it hits it, once a turn.
/// </summary>
public abstract partial class IBlock
{
    /// <summary>A bean that goes here becomes a sprout.</summary>
    public virtual bool GrowsBeans => false;

    /// <param name="isArrowShot">An arrow flies past, instead of a match beside it.</param>
    public virtual bool CanBeCrushedByNearSlot(bool isArrowShot) => !isArrowShot;

    public virtual bool CanBeCrushedByCaptureBombBlast() => false;

    /// <summary>Pieces can be in the cell; otherwise it is a wall for them.</summary>
    public virtual bool CanItContainChip() => false;

    /// <summary>After it was hit together with the piece in its cell: whether the piece is hit as well.</summary>
    public virtual bool ShouldContinueChipDestroy() => false;

    public virtual bool ShouldBlockSwap() => true;

    public virtual int GetLevels() => 1;

    /// <summary>See <see cref="BlockPriority"/>.</summary>
    public abstract int GetPriority();

    /// <summary>The smaller comes first; -1 never.</summary>
    public virtual int GetCharmStarTargetPriority() => -1;

    /// <summary>Whatever flies over the board from afar may hit it.</summary>
    public virtual bool CanBeTargetOfBoost(Boost.Type boost) =>
        boost is Boost.Type.IGBArrow or Boost.Type.IGBSuperVolley or Boost.Type.PGBArrowVolley or Boost.Type.CRBLineClear;

    public virtual bool CanBeCrushedMoreThanOnceSameTurn() => false;

    public virtual bool CanBeCrushedByEnchant() => false;
}
