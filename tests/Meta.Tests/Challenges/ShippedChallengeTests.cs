using System.Linq;
using ChallengeSystem;
using Engine;
using Vandrel.KZ;
using static Vandrel.KZ.KZAnalyticsGenerated;
using static Vandrel.KZ.KZLocalEventsGenerated;

namespace Game.Tests.Meta;

/// <summary>Every challenge of the game can be read, and won by a player who does all deeds at once.</summary>
public sealed class ShippedChallengeTests : PlayerTest
{
    private const string Regions = "levels.core_path";
    private const int MostLevelsOfRegion = 20;

    private readonly ChallengeProvider<RegionChallenge> provider = new("Any");

    [Fact]
    public void EachHasAGoalForEveryRewardAndCanBeWon()
    {
        Start();
        string[] groups = [TimedChallengeProvider.TimedChalengesChallengeConfigPath, .. Enumerable.Range(1, 6).Select(static region => $"{Regions}.region_{region}.challenges")];
        var challenges = groups.SelectMany(static group => KZConfig.GetNode(group).Select(one => $"{group}.{one!.Name}")).Select(Begin).ToList();
        Assert.Equal((9, 6), (challenges.Count(static one => one.RewardData.Count == 1), challenges.Count(static one => one.RewardData.Count == 3)));

        // Both games begin at the title.
        SubmitGameStateChanged_Event(new() { DestinationState = "6c1d7a52-0003-4b7e-9a31-5f0c8e2d4b10" });
        Assert.Equal([$"{TimedChallengeProvider.TimedChalengesChallengeConfigPath}.tales"], challenges.FindAll(static one => one.CurrentPotentialProgress == 0).ConvertAll(static one => one.Id));
        SubmitGameStateChanged_Event(new() { DestinationState = "elsewhere" });
        Assert.All(challenges, static one => Assert.Equal(0, one.CurrentPotentialProgress));

        for (var level = 0; level < MostLevelsOfRegion; level++)
            PlayWell();
        Assert.All(challenges, static one => Assert.Equal((one.Id, false, true), (one.Id, one.IsActive, one.GetRewardUnlockedStatuses().TrueForAll(static isUnlocked => isUnlocked))));
    }

    [Fact]
    public void ALossOnlyBreaksTheRow()
    {
        Start();
        var (row, wins) = (Begin(TimedChallengeProvider.TimedChalengesChallengeConfigPath + ".streak"), Begin(Regions + ".region_1.challenges.gate"));
        PlayWell();
        SubmitLevelEnd_Event(new() { AttemptsOnLevel = 1, PathID = 1, MovesRemaining = 0, LevelPassed = 0 });
        PlayWell();
        Assert.Equal((1, 2), (row.GetProgress(), wins.GetProgress()));
    }

    private static void PlayWell()
    {
        SubmitLevelEnd_Event(new() { AttemptsOnLevel = 1, PathID = 1, MovesRemaining = 9, LevelPassed = 1 });
        SubmitLevel(new() { ActionType = (int)EventActionType.Start, PgbUsed = 1 });
        SubmitLevel(new()
        {
            ActionType = (int)EventActionType.End, LevelPassed = 1, CherryChange = 1, IncrementalStarsEarned = 2, Match4 = 4, MatchTL = 2, Match5 = 2, PgbUsed = 1, IgbUsed = 0,
        });
        SubmitTale(new() { TaskId = 1 });
    }

    private RegionChallenge Begin(string path)
    {
        var parsed = provider.ParseChallengeConfig(path) with { Flow = KZConfig.GetFlow(path + ".flow") };
        var challenge = RegionChallenge.CreateActive(parsed, regionId: 1, provider.ClaimChallengeReward);
        challenge.OnRegionChallengeCompleted += provider.DeactivateChallenge;
        provider.ActivateNewChallenge(challenge);
        var rewards = challenge.RewardData.Count;
        Assert.Equal((path, rewards, rewards, rewards), (path, challenge.GetGoals().Count, challenge.GetRewardUnlockedStatuses().Count, challenge.RewardVisuals.Count));
        Assert.All([Challenge.ChallengeLocKeyType.title, Challenge.ChallengeLocKeyType.desc], key => Assert.True(Texts.Has(challenge.GetChallengeLocKey(key)!), path));
        return challenge;
    }
}
