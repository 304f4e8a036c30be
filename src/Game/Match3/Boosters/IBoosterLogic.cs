namespace Game;

/// <summary>Which cells a booster may hit.</summary>
public static class IBoosterLogic
{
    public static bool CanBeTarget(Slot s, Boost.Type boost)
    {
        var acceptsPiece = s.chip != null && s.chip.logic.CanBeTargetOfBoost(boost);
        if (s.chip != null && s.chip.logic is CRBChip)
            return acceptsPiece;
        return acceptsPiece || Accepts(s.block) || Accepts(s.blockTop) || Accepts(s.blockBottom);

        // What lies under or over a piece is nothing to aim at while there is none.
        bool Accepts(IBlock? layer) =>
            layer != null && layer.CanBeTargetOfBoost(boost) && (s.chip != null || !layer.CanItContainChip());
    }
}
