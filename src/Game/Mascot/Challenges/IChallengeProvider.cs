using Game;

namespace ChallengeSystem;

/// <summary>Brings the mascot one kind of challenges.</summary>
public interface IChallengeProvider
{
    IEnumerable<Challenge> GetActiveChallenges();

    /// <summary>Those that are over, and whose reward waits.</summary>
    IEnumerable<Challenge> GetClaimableInactiveChallenges();

    Challenge? GetChallengeById(string id);

    IEnumerable<RewardData> ClaimChallengeReward(Challenge challenge, int claimIndex);

    /// <summary>For a player who has not met the mascot's challenges yet, though an older game gave him some.</summary>
    void ResetExistingChallenges();

    /// <summary>May put something on the dialog before a level.</summary>
    void ReactToLevelDetailsShowMessage(ChallengeDetailsDialog dialog);
}
