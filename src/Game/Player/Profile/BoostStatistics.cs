using static Vandrel.KZ.KZTraitsGenerated;

namespace Game;

/// <summary>Where a booster's uses are counted, and the traits that report its uses and balance. Board boosters have none.</summary>
internal sealed record BoostStatistics(BoostStatistics.Counter Uses, Action<int> SetUsesTrait, Action<int> SetBalanceTrait)
{
    public delegate ref int Counter(UserData.ContextCoffer device);

    public static IReadOnlyDictionary<Boost.Type, BoostStatistics> Of { get; } = new Dictionary<Boost.Type, BoostStatistics>
    {
        [Boost.Type.IGBArrow] = new(
            device => ref device.IGBArrowUseCount_Player, n => Economy.IGBArrowUseCount_Player = n, n => Economy.IGBArrowBalance = n),
        [Boost.Type.PGB3Moves] = new(
            device => ref device.PGB3MovesUseCount_Player, n => Economy.PGB3MovesUseCount_Player = n, n => Economy.PGB3MovesBalance = n),
        [Boost.Type.IGBCharmBomb] = new(
            device => ref device.IGBCharmBombUseCount_Player, n => Economy.IGBCharmBombUseCount_Player = n, n => Economy.IGBCharmBombBalance = n),
        [Boost.Type.PGBMagicWand] = new(
            device => ref device.PGBMagicWandUseCount_Player, n => Economy.PGBMagicWandUseCount_Player = n, n => Economy.PGBMagicWandBalance = n),
        [Boost.Type.IGBSuperVolley] = new(
            device => ref device.IGBSuperVolleyUseCount_Player, n => Economy.IGBSuperVolleyUseCount_Player = n, n => Economy.IGBSuperVolleyBalance = n),
        [Boost.Type.PGBArrowVolley] = new(
            device => ref device.PGBArrowVolleyUseCount_Player, n => Economy.PGBArrowVolleyUseCount_Player = n, n => Economy.PGBArrowVolleyBalance = n),
        [Boost.Type.IGBSuperCharmStar] = new(
            device => ref device.IGBSuperCharmStarUseCount_Player, n => Economy.IGBSuperCharmStarUseCount_Player = n,
            n => Economy.IGBSuperCharmStarBalance = n),
    };
}
