namespace Game;

/// <summary>The helpers that a player can own.</summary>
public static partial class Boost
{
    /// <summary>Used in a level (IGB), chosen before it (PGB), or standing on its board (CRB).</summary>
    public enum Type
    {
        IGBArrow,
        IGBSuperVolley,
        IGBSuperCharmStar,
        IGBCharmBomb,
        PGB3Moves,
        PGBMagicWand,
        PGBArrowVolley,
        CRBDummy,
        CRBColorBomb,
        CRBLineClear,
        CRBEnchantmentPotion,
    }
}
