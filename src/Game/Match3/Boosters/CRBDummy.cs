namespace Game;

/// <summary>Does nothing but disappear.</summary>
public class CRBDummy : CRBChip
{
    public override bool IsSwappableWith(Chip other) => other.logic.IsSwappable();
}
