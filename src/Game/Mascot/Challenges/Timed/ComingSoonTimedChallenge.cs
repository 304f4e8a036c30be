using ChallengeSystem;
using static ChallengeSystem.ChallengeUserDataController;

namespace Game;

/// <summary>Stands where a timed challenge was that is done with, until its time would have been over.</summary>
public sealed class ComingSoonTimedChallenge : TimedChallenge
{
    public ComingSoonTimedChallenge(
        ChallengeParsedData challengeData, DateTime activationTimeUtc, Func<Challenge, int, IEnumerable<RewardData>> claimChallengeRewardDelegate)
        : base(challengeData, claimChallengeRewardDelegate, "") =>
        cachedData = new CachedChallengeData { Closed = true, HasBeenViewed = true, ActivationTimeUtc = activationTimeUtc };

    public override bool CanBeActivated => false;

    public override bool Activate(CachedChallengeData record) => false;
}
