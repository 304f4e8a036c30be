namespace Game;

public sealed partial class LevelUpManager
{
    /// <summary>Those of other devices are not copied but claimed anew, since that is what gives their rewards.</summary>
    public static void MergeReceivedUpgrades(List<string> remoteUpgrades)
    {
        var missing = remoteUpgrades.Except(ApiManager.Instance.UserData.ReceivedUpgradeIds).ToList();
        if (missing.Count > 0)
            ApiManager.Instance.OnceThereIs<LevelUpManager>(upgrades => upgrades.RewardMergedUpgrades(missing));
    }

    /// <summary>Without a word. What this configuration does not know is left out.</summary>
    public void RewardMergedUpgrades(List<string> ids)
    {
        foreach (var upgrade in ids.Select(id => GetConfigUpgrades().Find(upgrade => upgrade.Id == id)).OfType<LevelUpgradeRewardData>())
        {
            if (!upgrade.IsOwned)
                ClaimUpgrade(upgrade, static () => { }, silent: true);
        }
    }
}
