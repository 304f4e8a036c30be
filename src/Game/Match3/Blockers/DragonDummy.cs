namespace Game;

/// <summary>A cell on which a dragon lies that stands in another one. It feels every hit for it.</summary>
public class DragonDummy : IBlock
{
    /// <summary>None where a level has placed the cell beside no dragon.</summary>
    [Runtime]
    public Dragon? dragon;

    public override int GetPriority() => BlockPriority.Dragon;

    public override bool CanBeTargetOfBoost(Boost.Type boost) => dragon != null && dragon.CanBeTargetOfBoost(boost);

    public override void Initialize() => HoldPieces();

    public override IEnumerator<Wait> BlockCrushRoutine(List<Chip>? chips, bool force)
    {
        if (dragon != null)
            dragon.BlockCrush(chips, force);
        yield break;
    }
}
