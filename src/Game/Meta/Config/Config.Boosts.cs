using System;
using Game;

namespace GH;

/// <summary>When boosters are introduced, and what they cost.</summary>
public partial class Config
{
    public BoostData igbArrow = new();
    public BoostData igbSuperVolley = new();
    public BoostData igbSuperCharmStar = new();
    public BoostData igbCharmBomb = new();
    public BoostData pgb3Moves = new();
    public BoostData pgbMagicWand = new();
    public BoostData pgbArrowVolley = new();

    /// <summary>Players who have come this far are taught no booster any more.</summary>
    public int cutoffBoostTutorialLevel = 29;

    public BoostData GetBoostData(Boost.Type boostType) => boostType switch
    {
        Boost.Type.IGBArrow => igbArrow,
        Boost.Type.IGBSuperVolley => igbSuperVolley,
        Boost.Type.IGBSuperCharmStar => igbSuperCharmStar,
        Boost.Type.IGBCharmBomb => igbCharmBomb,
        Boost.Type.PGB3Moves => pgb3Moves,
        Boost.Type.PGBMagicWand => pgbMagicWand,
        Boost.Type.PGBArrowVolley => pgbArrowVolley,
        _ => throw new ArgumentOutOfRangeException(nameof(boostType), boostType, "Board boosters are neither unlocked nor sold."),
    };

    public int GetBoostUnlockLevel(Boost.Type boostType) => GetBoostData(boostType).unlock_level;

    protected override void OnStarted() => Glimmerhold.CheckInitialBoosts();
}

/// <summary>The terms of one booster.</summary>
public class BoostData
{
    /// <summary>What a new player has.</summary>
    public int initial_quantity;

    /// <summary>The gold for one pack of <see cref="purchase_quantity"/>.</summary>
    public int purchase_price;

    public int purchase_quantity;

    public int unlock_level;
}
