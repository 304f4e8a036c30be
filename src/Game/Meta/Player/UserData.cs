using System;
using System.Collections.Generic;

namespace Game;

/// <summary>Everything that belongs to the player.</summary>
public class UserData
{
    public bool is_arrow_tutorial_displayed;
    public bool is_super_volley_tutorial_displayed;
    public bool is_super_charm_star_tutorial_displayed;
    public bool is_charm_bomb_tutorial_displayed;
    public bool is_3moves_tutorial_displayed;
    public bool is_magic_wand_tutorial_displayed;
    public bool is_arrow_volley_tutorial_displayed;

    public int CurrentLevel { get; set; } = 1;

    /// <summary>New players find enough for a first taste of what it buys.</summary>
    public int Gold { get; set; } = 1000;

    public int Cherries { get; set; }

    public int Lives { get; set; } = 5;

    /// <summary>When the next life began to grow, in universal time.</summary>
    public DateTime LivesCountedAt { get; set; } = DateTime.UtcNow;

    public Dictionary<string, int> Items { get; set; } = [];

    public Dictionary<int, int> Stars { get; set; } = [];

    public Dictionary<int, int> Scores { get; set; } = [];

    public Dictionary<int, int> GamesPlayedPerLevel { get; set; } = [];

    public int GetStarCount(int level) => Stars.GetValueOrDefault(level);

    public void SetStarCount(int level, int stars) => Stars[level] = stars;

    public int GetScore(int level) => Scores.GetValueOrDefault(level);

    public void SetScore(int level, int score) => Scores[level] = score;

    public int GetGamesPlayed(int level) => GamesPlayedPerLevel.GetValueOrDefault(level);

    public void CountGame(int level) => GamesPlayedPerLevel[level] = GetGamesPlayed(level) + 1;
}
