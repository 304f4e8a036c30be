using System;
using System.Collections.Generic;
using Engine;

namespace Game;

/// <summary>Everything that belongs to the player.</summary>
public partial class UserData
{
    public bool is_arrow_tutorial_displayed;
    public bool is_super_volley_tutorial_displayed;
    public bool is_super_charm_star_tutorial_displayed;
    public bool is_charm_bomb_tutorial_displayed;
    public bool is_3moves_tutorial_displayed;
    public bool is_magic_wand_tutorial_displayed;
    public bool is_arrow_volley_tutorial_displayed;
    public bool is_cherry_tree_tutorial_displayed;
    public bool isImprovedChallengeTutorialSeen;

    public int CurrentLevel { get; set; } = 1;

    /// <summary>New players find enough for a first taste of what it buys.</summary>
    public int Gold { get; set; } = 1000;

    public int Cherries { get; set; }

    public int CachedRegionIdForDisplay = -1;

    public int Lives { get; set; } = 5;

    /// <summary>When the next life began to grow, in universal time.</summary>
    public DateTime LivesCountedAt { get; set; } = WallClock.UtcNow;

    public Dictionary<string, int> Items { get; set; } = [];
}
