using System.Collections.Generic;

namespace Game;

/// <summary>Boosters as things that the player owns.</summary>
public static partial class Boost
{
    private static readonly Dictionary<Type, string> ids = new()
    {
        [Type.IGBArrow] = "boost_arrow",
        [Type.IGBSuperVolley] = "boost_super_volley",
        [Type.IGBSuperCharmStar] = "boost_super_charm_star",
        [Type.IGBCharmBomb] = "boost_charm_bomb",
        [Type.PGB3Moves] = "pgb_3moves",
        [Type.PGBMagicWand] = "pgb_magic_wand",
        [Type.PGBArrowVolley] = "pgb_arrow_volley",
        [Type.CRBDummy] = "crb_dummy",
        [Type.CRBColorBomb] = "crb_color_bomb",
        [Type.CRBLineClear] = "crb_line_clear",
        [Type.CRBEnchantmentPotion] = "crb_enchantment_potion",
    };

    /// <summary>The name under which profile and shop know it.</summary>
    public static string GetID(Type type) => ids[type];

    public static int GetQuantity(Type type) => ApiManager.GetItemQuantity(GetID(type));
}
