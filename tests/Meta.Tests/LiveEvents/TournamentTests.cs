using System;
using System.Linq;
using Engine;
using Vandrel.KZ;

namespace Game.Tests.Meta;

/// <summary>The tournaments as they are shipped, against the real ladder service.</summary>
public class TournamentTests : LiveEventTest
{
    private const int Badges = 11;
    private const int Stars = 13;
    private const int Matches = 14;

    [Fact]
    public void TheFirstNewLevelEntersAndEachCountsOnce()
    {
        var stars = Meet<StarTournamentEvent>(Stars, level: 32);
        Assert.Equal((true, false, false), (stars.IsActive, stars.IsEnrolled, stars.DidEnterTournament()));
        WinNextLevel();
        Assert.Equal((true, true, 1, 1ul), (stars.IsEnrolled, stars.DidEnterTournament(), stars.GetCachedLeagueId(), stars.eventSaveData.Score));
        var standings = Standings(stars);
        Assert.Equal((1ul, 24), (standings.Me!.Score, standings.Others.Length));
    }

    private KZGameAdapters.LimitedTimeEvents.KZLadderUsersCustom Standings(TournamentBaseEvent tournament)
    {
        KZGameAdapters.LimitedTimeEvents.KZLadderUsersCustom? standings = null;
        tournament.UpdateLeaderboardData(users => standings = users, failure => throw failure);
        TheGame.Await(() => standings != null);
        return standings!;
    }
}
