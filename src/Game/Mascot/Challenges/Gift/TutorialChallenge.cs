using Game;

namespace ChallengeSystem;

/// <summary>The gift with which the lesson about challenges begins: it is won already.</summary>
public sealed class TutorialChallenge(ChallengeParsedData challengeData, Func<Challenge, int, IEnumerable<RewardData>> claimChallengeRewardDelegate)
    : Challenge(challengeData, claimChallengeRewardDelegate, "")
{
    public override bool IsActive => false;

    public override bool IsClosed => true;

    public override bool GetCompleteStatus() => true;

    public override List<int> GetGoals() => [1];

    public override List<ChallengeProgressType> GetGoalTypes() => [ChallengeProgressType.Tutorial];

    public override List<bool> GetRewardUnlockedStatuses() => [true];

    public override List<bool> GetRewardClaimedStatuses() => [false];

    public override int GetProgress() => 1;

    public override void Deactivate() { }
}
