using GH;

namespace Game;

/// <summary>Which level introduces a booster, and whether the player has been taught it.</summary>
public static partial class Game3Utility
{
    public static bool GetIsBoostTutorialDisplayed(Boost.Type type) => Boost.Ownable.Contains(type) && TutorialFlag(type);

    public static void SetIsBoostTutorialDisplayed(Boost.Type type, bool value, bool DoSave = true)
    {
        if (Boost.Ownable.Contains(type))
            TutorialFlag(type) = value;
        if (DoSave)
            ApiManager.Instance.SaveLocal(waitForEndOfFrame: true);
    }

    public static void UpdateIGBTutorialDisplayedState(int levelId) => MarkTaught(Boost.availableIGBs, levelId);

    public static void UpdatePGBTutorialDisplayedState(int levelId) => MarkTaught(Boost.availablePGBs, levelId);

    public static bool IsLevelHasIGB(int levelId) => IntroducedBy(levelId, Boost.availableIGBs).Any();

    public static bool IsLevelHasPGB(int levelId) => IntroducedBy(levelId, Boost.availablePGBs).Any();

    private static IEnumerable<Boost.Type> IntroducedBy(int levelId, IEnumerable<Boost.Type> boosts) =>
        boosts.Where(boost => Config.Instance.GetBoostUnlockLevel(boost) == levelId);

    private static void MarkTaught(IEnumerable<Boost.Type> boosts, int levelId)
    {
        // Whoever looks into a level ahead of their time cannot try its booster, and is taught when they get there.
        foreach (var boost in IntroducedBy(levelId, boosts).Where(static boost => !TutorialFlag(boost) && !Boost.IsLocked(boost)))
            SetIsBoostTutorialDisplayed(boost, true);
        TM.Instance.RemoveDisplayedTutorials();
    }

    private static ref bool TutorialFlag(Boost.Type type)
    {
        var player = ApiManager.Instance.UserData;
        switch (type)
        {
            case Boost.Type.IGBArrow: return ref player.is_arrow_tutorial_displayed;
            case Boost.Type.IGBSuperVolley: return ref player.is_super_volley_tutorial_displayed;
            case Boost.Type.IGBSuperCharmStar: return ref player.is_super_charm_star_tutorial_displayed;
            case Boost.Type.IGBCharmBomb: return ref player.is_charm_bomb_tutorial_displayed;
            case Boost.Type.PGB3Moves: return ref player.is_3moves_tutorial_displayed;
            case Boost.Type.PGBMagicWand: return ref player.is_magic_wand_tutorial_displayed;
            default: return ref player.is_arrow_volley_tutorial_displayed;
        }
    }
}
