using Game;

namespace ChallengeSystem;

/// <content>Queries about the current challenges.</content>
public sealed partial class ChallengeAssistant
{
    private List<IChallengeProvider> OpenProviders => IsEnabledAndUnlocked ? _iChallengeProviders : [];

    public IEnumerable<Challenge> GetActiveChallenges() => OpenProviders.SelectMany(static provider => provider.GetActiveChallenges());

    public IEnumerable<Challenge> GetInactiveButClaimableChallenges() =>
        OpenProviders.SelectMany(static provider => provider.GetClaimableInactiveChallenges()).Take(ClaimableChallengesLimit);

    public List<Challenge> GetAllChallenges() => [.. GetActiveChallenges().Concat(GetInactiveButClaimableChallenges()).Distinct()];

    public Challenge? GetChallengeById(string id) => OpenProviders.Select(provider => provider.GetChallengeById(id)).FirstOrDefault(static found => found != null);

    /// <summary>The challenge that the map shows: one with an unclaimed reward or, if there is none, an active one.</summary>
    public Challenge? GetSingleUserFacingChallenge() => GetInactiveButClaimableChallenges().FirstOrDefault() ?? GetActiveChallenges().FirstOrDefault();

    public bool HasUnseenChallenge() => !InTutorialLockoutStep && GetActiveChallenges().Any(static challenge => !challenge.HasBeenViewed);

    /// <summary>True if the time of a timed challenge is over, and no challenge has a reward to claim.</summary>
    public bool IsChallengeExpiredUncompleted(Challenge? challenge) =>
        IsEnabledAndUnlocked && challenge is TimedChallenge { IsCountingDown: false } && !GetInactiveButClaimableChallenges().Any();
}
