using System.Runtime.CompilerServices;

namespace Game;

/// <summary>
/// Rewards that are promised before an animation and granted after it stand in the profile meanwhile. What a run leaves
/// there, the next one grants.
/// </summary>
public sealed partial class RewardAssistant
{
    private readonly ConditionalWeakTable<object, string> identityCodes = [];
    private int lastIdentityCode;

    /// <summary>
    /// A key for this very reward, list or pack; granting the reward or list strikes it out. It is negative, as no feature's
    /// own key is, and lies below all that earlier runs have left.
    /// </summary>
    public string GetIdentityCode(object rewards) => identityCodes.GetValue(rewards, _ =>
    {
        var taken = Player.ScheduledRewards.Keys.Select(key => int.TryParse(key, CultureInfo.InvariantCulture, out var code) ? code : 0);
        lastIdentityCode = taken.Append(lastIdentityCode).Min() - 1;
        return lastIdentityCode.ToString(CultureInfo.InvariantCulture);
    });

    public bool IsRestoreScheduled(string? key) => key != null && ApiManager.HasInstance() && Player.ScheduledRewards.ContainsKey(key);

    public void AddScheduledRewardsRestore(List<RewardData>? rewards, string? key)
    {
        if (rewards != null && !string.IsNullOrEmpty(key))
            Schedule([.. Player.ScheduledRewards.GetValueOrDefault(key) ?? [], .. rewards], key, "added");
    }

    public void OverwriteScheduledRewardsRestore(List<RewardData>? rewards, string? key)
    {
        if (rewards != null && !string.IsNullOrEmpty(key))
            Schedule(rewards, key, "sceduled");
    }

    public void UnscheduleRewardRestore(string? key, bool isSaveProfile)
    {
        if (!IsRestoreScheduled(key))
            return;
        Player.ScheduledRewards.Remove(key!);
        if (isSaveProfile)
            Player.SaveLocal(waitForEndOfFrame: true);
        Log.Message("<color=green> Unscedule </color>");
    }

    /// <summary>Struck out before it is granted, and in the same save: one reward that fails cannot bring the others a second time.</summary>
    public void GrantScheduledReward(string? key)
    {
        if (!IsRestoreScheduled(key))
            return;
        var rewards = Player.ScheduledRewards[key!];
        UnscheduleRewardRestore(key, isSaveProfile: true);
        GrantReward(rewards, isSaveToProfile: false);
    }

    public void RestoreRewards()
    {
        Log.Message("<color=green> RestoreRewards </color>");
        foreach (var (key, rewards) in Player.ScheduledRewards.ToArray())
        {
            GrantScheduledReward(key);
            Log.Message($"<color=blue> Reward restored. Rewards: {string.Join(", ", rewards)} Key: {key} </color>");
        }
    }

    /// <summary>Crowns and tokens have to find their events.</summary>
    protected override IEnumerator<Wait> OnStartedRoutine()
    {
        while (!ApiManager.IsInit || !LimitedTimeEventAssistant.IsEventsParsed)
            yield return Wait.Frame;
        RestoreRewards();
    }

    private static void Schedule(List<RewardData> rewards, string key, string how)
    {
        Player.ScheduledRewards[key] = rewards;
        Player.SaveLocal(waitForEndOfFrame: true);
        Log.Message($"<color=blue> Event restore {how} </color>");
    }

    private void Settle(object granted, bool isSaveToProfile)
    {
        if (identityCodes.TryGetValue(granted, out var key))
            UnscheduleRewardRestore(key, isSaveProfile: true);
        if (isSaveToProfile)
            Player.SaveLocal(waitForEndOfFrame: true);
    }
}
