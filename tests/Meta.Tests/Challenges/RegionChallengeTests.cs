using System.Linq;
using ChallengeSystem;

namespace Game.Tests.Meta;

/// <summary>The challenges of the second and the third region.</summary>
public sealed class RegionChallengeTests : ChallengeTest
{
    private const int FirstLevelOfThird = 26;

    private static Challenge Regional => Assistant.GetActiveChallenges().Single(static challenge => challenge is RegionChallenge);

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void WhatIsEarnedInOneRegionIsClaimedInTheNext(bool hasRestarted)
    {
        StartChallenges();
        ComeToMap(2);
        Assert.EndsWith("region_2.challenges.orchard", Regional.Id);
        var wins = Regional.GetGoals()[1];
        Win(wins);
        Assert.Equal((wins, true), (Regional.GetProgress(), Regional.IsAnythingCollectable()));
        if (hasRestarted)
        {
            // Progress from another device carries the player on before the map stands.
            Step(3);
            Restart(isKilled: true);
            StartChallenges();
        }

        Api.CurrentLevel = FirstLevelOfThird;
        ComeToMap(3);
        Assert.EndsWith("region_3.challenges.pond", Regional.Id);
        var left = Assert.Single(Assistant.GetInactiveButClaimableChallenges().OfType<RegionChallenge>());
        Assert.Equal((wins, "True True False"), (left.GetProgress(), string.Join(' ', left.GetRewardUnlockedStatuses())));
        Assert.Equal([60, 80, 1], new[] { 0, 1 }.SelectMany(left.ClaimChallengeReward).Select(static reward => reward.Amount));
        Assert.Empty(Assistant.GetInactiveButClaimableChallenges().OfType<RegionChallenge>());
        Assert.Single(RecordsOf<RegionChallengeProvider>());
    }

    [Fact]
    public void ARegionThatIsDoneOffersAPlaceholderWithoutABar()
    {
        StartChallenges();
        ComeToMap(2);
        Api.CurrentLevel = FirstLevelOfThird;
        ComeToMap(2);
        Assert.IsType<ComingSoonRegionChallenge>(Regional);
        IMascotChallenges forTheMap = Assistant;
        Assert.True(forTheMap.HasUserFacingChallenge);
        Clock.Advance(System.TimeSpan.FromDays(2));
        Assistant.GetActiveChallenges().OfType<TimedChallenge>().Single().Deactivate();
        Assert.False(forTheMap.HasUserFacingChallenge);
    }

    [Theory]
    [InlineData("levels.core_path.region_12.challenges.x", 12)]
    [InlineData("region_", -1)]
    [InlineData("region_99999999999", -1)]
    public void TheIdTellsTheRegion(string id, int region) => Assert.Equal(region, RegionChallengeProvider.GetRegionNumberFromChallengeId(id));

    private static void ComeToMap(int region)
    {
        Player.CachedRegionIdForDisplay = region;
        ComeToMap();
    }
}
