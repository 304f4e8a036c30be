namespace Game;

/// <summary>The first match beside it lights it, for good.</summary>
public class Torch : IBlock
{
    private bool isLit;

    public override int GetPriority() => BlockPriority.Torch;

    public override bool CanBeCrushedByCaptureBombBlast() => true;

    public override bool CanBeTargetOfBoost(Boost.Type boost) => !isLit && base.CanBeTargetOfBoost(boost);

    public override void Initialize()
    {
        HoldPieces();
        SortSpritesByRow();
    }

    public override IEnumerator<Wait> BlockCrushRoutine(List<Chip>? chips, bool force)
    {
        if (isLit)
        {
            DidntCrushThisTurn();
            yield break;
        }

        if (IsHitFromUnderGoo(chips))
            yield break;
        isLit = true;
        Level--;
        SessionAssistant.main.PauseChipDestroyFor(1);
        yield return Wait.Frame;
        GetComponent<ClipPlayer>()!.Play("lighting");
        AudioAssistant.Shot("TorchHit");
        Collect(CollectionType.Torch);
    }
}
