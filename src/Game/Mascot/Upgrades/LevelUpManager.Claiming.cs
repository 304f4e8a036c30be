using static Game.RewardAssistant;

namespace Game;

public sealed partial class LevelUpManager
{
    /// <summary>The lesson of the upgrades is due, or runs.</summary>
    [Runtime]
    public bool IsFTUE { get; set; }

    /// <summary>
    /// Whether it can be claimed is its caller's affair. It is marked and owed in one save, so that a game which is killed during the
    /// show loses nothing.
    /// </summary>
    /// <param name="onClaimed">The show is over.</param>
    /// <param name="silent">Without a show.</param>
    public void ClaimUpgrade(LevelUpgradeRewardData data, Action onClaimed, bool silent)
    {
        var (rewards, hasChest) = (RewardAssistant.Instance, data.ChestVisual.Length > 0);
        AnalyticsAssistant.Instance.RegisterEventMonitor<LevelUpgradeEventMonitor>(new LevelUpgradeEventMonitorEventArgs(data.Rewards, hasChest, data.Threshold));
        var debt = rewards.Owe(data.Rewards);
        MarkUpgradeReceived(data.Id);
        if (hasChest && !silent)
        {
            rewards.RunChestRewardFlow(data.ChestVisualType, data.Rewards, RewardMoment.DontReward, isOverlay: true, Finish);
            return;
        }

        // The screen shows what has changed, and asks the abilities themselves.
        debt.Pay();
        if (silent)
            onClaimed();
        else
            rewards.ShowRewardScreen(data.Rewards, RewardMoment.DontReward, onClaimed, isOverlay: false, data.LocalizedName, data.LocalizedDescription, data.RewardTemplate);

        void Finish()
        {
            debt.Pay();
            onClaimed();
        }
    }

    public void MarkUpgradeReceived(string upgradeId)
    {
        if (ReceivedUpgrades.Contains(upgradeId))
            return;
        ReceivedUpgrades.Add(upgradeId);
        ApiManager.Instance.Save();
        MessengerEvents.LevelUpManager.OnUpgradeReceived.Broadcast();
    }

    /// <param name="forceShow">Also for who has had the lesson.</param>
    public void TryShowFTUE(bool forceShow)
    {
        if ((forceShow || !ApiManager.Instance.IsLevelUpScreenTutorialDisplayed) && IsUpgradeClaimable())
            IsFTUE = true;
    }

    /// <summary>At the end of the lesson, so that a game which is killed in it begins it again.</summary>
    public void MarkFTUESeen()
    {
        ApiManager.Instance.IsLevelUpScreenTutorialDisplayed = true;
        IsFTUE = false;
    }

    /// <summary>For the debug panel.</summary>
    /// <param name="save">Sends it to the server, too.</param>
    public void ClearReceivedUpgrades(bool save)
    {
        ReceivedUpgrades.Clear();
        ApiManager.Instance.UserData.IsLevelUpScreenTutorialDisplayed = false;
        ApiManager.Instance.Save();
        if (save)
            KZApi.SaveData();
    }
}
