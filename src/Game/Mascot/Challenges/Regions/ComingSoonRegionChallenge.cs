using ChallengeSystem;
using static ChallengeSystem.ChallengeUserDataController;

namespace Game;

/// <summary>Stands where a region has no challenge left. It has no goals: whoever shows progress has nothing to show.</summary>
public sealed class ComingSoonRegionChallenge(ChallengeParsedData challengeData, Func<Challenge, int, IEnumerable<RewardData>> claimChallengeRewardDelegate)
    : RegionChallenge(challengeData, regionId: -1, claimChallengeRewardDelegate, "")
{
    public override bool IsActive => true;

    public override bool CanBeActivated => false;

    public override bool HasBeenViewed { get => true; set { } }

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
