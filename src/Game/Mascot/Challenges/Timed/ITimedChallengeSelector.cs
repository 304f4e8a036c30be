using Game;

namespace ChallengeSystem;

/// <summary>Decides which timed challenges come next.</summary>
public interface ITimedChallengeSelector
{
    List<string> SelectChallenges(List<TimedChallenge> potentialChallenges, int maxAmount);
}

/// <summary>
/// Draws at random among the challenges whose cooldown is over. The same challenge may be drawn twice, so fewer challenges may start
/// than there is room for.
/// </summary>
public sealed class TimedChallengeSelectorRngCd : ITimedChallengeSelector
{
    public List<string> SelectChallenges(List<TimedChallenge> potentialChallenges, int maxAmount)
    {
        var eligible = potentialChallenges.FindAll(static challenge => challenge is { Enabled: true, CanBeActivated: true });
        var amount = Math.Min(maxAmount, eligible.Count);
        return [.. Enumerable.Range(0, Math.Max(0, amount)).Select(_ => eligible[Chance.Shared.Range(0, eligible.Count)].Id)];
    }
}
