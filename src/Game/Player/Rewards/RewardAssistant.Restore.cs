using System.Runtime.CompilerServices;

namespace Game;

/// <summary>
/// What the player has coming stands in the profile until it is handed over. Whatever a run leaves there, the next one pays, without
/// a word; only the chest of a story waits until the player has heard how that ends.
/// </summary>
public sealed partial class RewardAssistant
{
    private readonly ConditionalWeakTable<object, string> identityCodes = [];
    private int lastIdentityCode;

    /// <summary>
    /// Writes down that these are the player's. What else changes in this frame, a goal that is marked as reached or an upgrade as
    /// owned, is in the same save. Show them then, and pay.
    /// </summary>
    /// <param name="key">For a debt that is looked for again. What is owed under one key is paid together.</param>
    public Debt Owe(IEnumerable<RewardData> goods, string? key = null)
    {
        key ??= NewKey();
        Player.ScheduledRewards[key] = [.. Player.ScheduledRewards.GetValueOrDefault(key) ?? [], .. goods];
        Player.SaveLocal(waitForEndOfFrame: true);
        return new Debt(key);
    }

    /// <summary>The same for a price, which is in that save too.</summary>
    /// <returns>None for who is too poor: nothing is taken, and he has been told.</returns>
    public Debt? Owe(IEnumerable<RewardData> goods, Price price, string? key = null) => price.TryTake() ? Owe(goods, key) : null;

    /// <summary>
    /// A key for this very reward, list or pack; granting the reward or list strikes it out. It is negative, as no feature's
    /// own key is, and lies below all that earlier runs have left.
    /// </summary>
    public string GetIdentityCode(object rewards) => identityCodes.GetValue(rewards, _ => NewKey());

    public bool IsRestoreScheduled(string? key) => key != null && ApiManager.HasInstance() && Player.ScheduledRewards.ContainsKey(key);

    public void AddScheduledRewardsRestore(List<RewardData>? rewards, string? key)
    {
        if (rewards == null || string.IsNullOrEmpty(key))
            return;
        Owe(rewards, key);
        Log.Message("<color=blue> Event restore added </color>");
    }

    public void OverwriteScheduledRewardsRestore(List<RewardData>? rewards, string? key)
    {
        if (rewards == null || string.IsNullOrEmpty(key))
            return;
        Player.ScheduledRewards.Remove(key);
        Owe(rewards, key);
        Log.Message("<color=blue> Event restore sceduled </color>");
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

    /// <summary>
    /// Struck out before it is granted, and in the same save: one reward that fails cannot bring the others a second time. Only
    /// what nobody is there to receive stays owed, and all of it when the login brings it before the features have their part of the profile.
    /// </summary>
    public void GrantScheduledReward(string? key)
    {
        if (!IsRestoreScheduled(key) || !Startup.PlayerReady.IsReached)
            return;
        var rewards = Player.ScheduledRewards[key!];
        UnscheduleRewardRestore(key, isSaveProfile: true);
        GrantReward(rewards, isSaveToProfile: false);
        if (rewards.FindAll(IsWaitingForReceiver) is [_, ..] left)
            Player.ScheduledRewards[key!] = left;
    }

    public void RestoreRewards()
    {
        Log.Message("<color=green> RestoreRewards </color>");
        foreach (var (key, rewards) in Player.ScheduledRewards.Where(static owed => !TalesManager.IsWaitingInStory(new Debt(owed.Key))).ToArray())
        {
            GrantScheduledReward(key);
            Log.Message($"<color=blue> Reward restored. Rewards: {string.Join(", ", rewards)} Key: {key} </color>");
        }
    }

    /// <summary>Crowns and tokens have to find their events.</summary>
    protected override IEnumerator<Wait> OnStartedRoutine()
    {
        yield return Startup.EventsKnown;
        RestoreRewards();
    }

    private string NewKey()
    {
        var taken = Player.ScheduledRewards.Keys.Select(key => int.TryParse(key, CultureInfo.InvariantCulture, out var code) ? code : 0);
        lastIdentityCode = taken.Append(lastIdentityCode).Min() - 1;
        return lastIdentityCode.ToString(CultureInfo.InvariantCulture);
    }

    private void Settle(object granted, bool isSaveToProfile)
    {
        if (identityCodes.TryGetValue(granted, out var key))
            UnscheduleRewardRestore(key, isSaveProfile: true);
        if (isSaveToProfile)
            Player.SaveLocal(waitForEndOfFrame: true);
    }
}
