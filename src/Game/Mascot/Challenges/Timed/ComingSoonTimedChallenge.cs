using ChallengeSystem;
using static ChallengeSystem.ChallengeUserDataController;

namespace Game;

/// <summary>Stands where a timed challenge was that is done with, until its time would have been over.</summary>
public sealed class ComingSoonTimedChallenge(
    ChallengeParsedData challengeData, DateTime activationTimeUtc, Func<Challenge, int, IEnumerable<RewardData>> claimChallengeRewardDelegate)
    : TimedChallenge(challengeData, claimChallengeRewardDelegate, "")
{
    private readonly DateTime _activationTimeUtc = activationTimeUtc;

    public override bool IsActive => IsCountingDown;

    public override bool CanBeActivated => false;

    public override bool IsClosed => true;

    public override int CurrentPotentialProgress => 0;

    public override bool HasBeenViewed { get => true; set { } }

    public override bool IsCountingDown => false;

    public override TimeSpan DurationRemaining => _activationTimeUtc.AddSeconds(ParsedDurationInSeconds) - WallClock.UtcNow;

    public override bool GetCompleteStatus() => false;

    public override List<int> GetGoals() => [];

    public override List<ChallengeProgressType> GetGoalTypes() => [];

    public override List<int> GetSecondaryProgressThresholds() => [];

    public override List<bool> GetRewardUnlockedStatuses() => [];

    public override List<bool> GetRewardClaimedStatuses() => [];

    public override int GetProgress() => 0;

    public override bool Activate(CachedChallengeData record) => false;

    public override void Deactivate() { }
}
