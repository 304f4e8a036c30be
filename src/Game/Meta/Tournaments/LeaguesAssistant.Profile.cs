using System;

namespace Game;

/// <summary>The player's league, as far as the profile has to do with it.</summary>
public partial class LeaguesAssistant
{
    public static void MergeLeagueData(int remoteLeague)
    {
        var player = ApiManager.Instance.UserData;
        player.CurrentLeagueId = Math.Max(player.CurrentLeagueId, remoteLeague);
    }
}

/// <summary>A tournament in which crowns count.</summary>
public interface ICrownEvent
{
    void GrantCrown(int amount);
}
