using System.Collections.Generic;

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

    /// <summary>The feature that adds a booster to a level for free.</summary>
    public enum AdditionalBoostSource
    {
        NA,
        SunshineStreak,
        SuperStorm,
        CloudCover,
    }

    public static IReadOnlyList<Type> availableIGBs { get; } =
        [Type.IGBArrow, Type.IGBCharmBomb, Type.IGBSuperCharmStar, Type.IGBSuperVolley];

    public static IReadOnlyList<Type> availablePGBs { get; } = [Type.PGB3Moves, Type.PGBArrowVolley, Type.PGBMagicWand];

    /// <summary>Those that the profile counts: all but the ones that stand on a board.</summary>
    public static IReadOnlyList<Type> Ownable { get; } = [.. availableIGBs, .. availablePGBs];

    /// <summary>The ids of the board boosters that were won for the next level.</summary>
    public static List<string> CRBBag { get; } = [];

    /// <summary>What features add to the level that is beginning.</summary>
    public static List<BoostAddition> AdditionalBag { get; } = [];

    public readonly record struct BoostAddition(RewardData BoostReward, AdditionalBoostSource Source);
}
