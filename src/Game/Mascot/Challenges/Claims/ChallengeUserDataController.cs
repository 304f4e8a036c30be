using Game;

namespace ChallengeSystem;

/// <summary>The records that one provider keeps in the profile: a run each, the oldest first.</summary>
public partial class ChallengeUserDataController(string challengeProvider)
{
    private static Dictionary<string, List<CachedChallengeData>> All => ApiManager.Instance.UserData.cachedChallengeData;

    public List<CachedChallengeData> GetCachedChallengeDatas() => All.GetOrAdd(challengeProvider);

    /// <summary>Begins one where the run has none.</summary>
    public CachedChallengeData GetOrAddChallengeClaimTracking(Challenge challenge)
    {
        var records = GetCachedChallengeDatas();
        var record = records.Find(known => IsOf(challenge, known));
        if (record == null)
            records.Add(record = new CachedChallengeData { ChallengeId = challenge.Id });

        // Another version of the challenge may have more rewards than the run began with.
        if (record.ClaimData.Count >= challenge.RewardData.Count)
            return record;
        record.ClaimData.AddRange(challenge.RewardData.Skip(record.ClaimData.Count).Select(static _ => new CachedChallengeData.RewardClaimData()));
        Save();
        return record;
    }

    /// <param name="claimIdx">Below 0 for the first that waits.</param>
    /// <returns>Which was claimed.</returns>
    public int? SetChallengeClaimStatus(Challenge challenge, int claimIdx) => Claim(GetOrAddChallengeClaimTracking(challenge), challenge, claimIdx);

    /// <summary>For a run that is over: it pays what was frozen when it closed.</summary>
    /// <inheritdoc cref="SetChallengeClaimStatus"/>
    public List<RewardData>? SetChallengeClaimStatusAndGetCachedReward(Challenge challenge, int claimIdx)
    {
        var record = GetOrAddChallengeClaimTracking(challenge);
        if (Claim(record, challenge, claimIdx) is not { } index)
            return null;
        if (HasNothingLeftToClaim(record) && IsOfRegionBehind(challenge))
            GetCachedChallengeDatas().Remove(record);
        Save();
        return record.ClaimData[index].Reward;
    }

    /// <summary>For a flow that has given way to its next version before anybody knew its challenge.</summary>
    public void TakeOver(long flow, Dictionary<string, KZAbstractFlowVariable> counted)
    {
        foreach (var record in GetCachedChallengeDatas())
        {
            if (record.Closed || !IsCounted(record))
                continue;
            record.TakeOver(counted);
            Save();
        }

        bool IsCounted(CachedChallengeData record) =>
            record.FlowId == flow || (record.FlowId == 0 && KZConfig.TryGetFlow(record.ChallengeId + ".flow", out var own) && own.Id == flow);
    }

    /// <summary>Freezes the run as it stands. Call it while the challenge still knows its progress.</summary>
    public CachedChallengeData SetChallengeClosed(Challenge challenge)
    {
        var record = GetOrAddChallengeClaimTracking(challenge);
        (record.Closed, record.Progress) = (true, challenge.GetProgress());
        var goals = challenge.GetRewardUnlockedStatuses().Zip(challenge.GetRewardClaimedStatuses(), challenge.GetGoals());
        foreach (var (goal, (unlocked, claimed, amount), i) in record.ClaimData.Zip(goals, Enumerable.Range(0, challenge.RewardData.Count)))
        {
            (goal.Claimable, goal.Claimed, goal.Goal, goal.Reward) = (unlocked, claimed, amount, challenge.RewardData[i]);
            goal.RewardVisual = challenge.RewardVisuals.ElementAtOrDefault(i);
        }

        record.SecondaryThresholds = challenge.GetSecondaryProgressThresholds();
        if (HasNothingLeftToClaim(record) && (IsOfRegionBehind(challenge) || (challenge is TimedChallenge && IsTimeOver(record))))
            GetCachedChallengeDatas().Remove(record);
        Save();
        return record;
    }

    public bool HasNothingLeftToClaim(CachedChallengeData record) => !record.ClaimData.Exists(static goal => goal is { Claimable: true, Claimed: false });

    public bool IsChallengeStillCountingDown(CachedChallengeData record) => IsWithin(record, TimedChallenge.ParsedDurationInSeconds);

    public bool IsChallengeOnCooldown(CachedChallengeData record) => IsWithin(record, TimedChallenge.ParsedCooldownInSeconds);

    public IEnumerable<CachedChallengeData> GetClosedButCountingDownCachedChallengeData() =>
        GetCachedChallengeDatas().Where(record => record.Closed && IsChallengeStillCountingDown(record));

    public void RemoveFinishedCachedData() =>
        All.GetValueOrDefault(challengeProvider)?.RemoveAll(record => record.Closed && HasNothingLeftToClaim(record) && IsTimeOver(record));

    public void RemoveAllCachedData() => All.GetValueOrDefault(challengeProvider)?.Clear();

    public void RemoveCachedChallengeIfClosedAndUnclaimable(CachedChallengeData record)
    {
        if (record.Closed && HasNothingLeftToClaim(record))
            All.GetValueOrDefault(challengeProvider)?.Remove(record);
    }

    /// <summary>A timed challenge may come again, and then has a record for each time.</summary>
    private static bool IsOf(Challenge challenge, CachedChallengeData record) =>
        record.ChallengeId == challenge.Id && (challenge is not TimedChallenge timed || timed.ActivationTimeUtc == record.ActivationTimeUtc);

    /// <summary>Behind the map's. On the way home from an event, the region at hand is still the event's.</summary>
    private static bool IsOfRegionBehind(Challenge challenge) =>
        challenge is RegionChallenge { RegionId: var region } && region < ApiManager.Instance.UserData.CachedRegionIdForDisplay;

    private static bool IsWithin(CachedChallengeData record, int seconds) => WallClock.UtcNow < record.ActivationTimeUtc.AddSeconds(seconds);

    private static void Save() => ApiManager.Instance.SaveLocal(waitForEndOfFrame: true);

    private static int? Claim(CachedChallengeData record, Challenge challenge, int index)
    {
        if (index >= record.ClaimData.Count)
        {
            Log.Error("Cannot set claim status. Argument out of bounds for challenge " + challenge.Id);
            return null;
        }

        if (index < 0)
            index = record.ClaimData.FindIndex(static goal => !goal.Claimed);
        if (index < 0)
        {
            Log.Error("Failed attempt to set next claim status. No unclaimed rewards left for challenge " + record.ChallengeId);
            return null;
        }

        record.ClaimData[index].Claimed = true;
        return index;
    }

    private bool IsTimeOver(CachedChallengeData record) => !IsChallengeStillCountingDown(record) && !IsChallengeOnCooldown(record);
}
