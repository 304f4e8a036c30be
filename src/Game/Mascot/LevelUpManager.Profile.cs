namespace Game;

/// <summary>The mascot's upgrades, as far as the profile has to do with them.</summary>
public partial class LevelUpManager
{
    /// <summary>Those of other devices are not copied but claimed anew, since that is what gives their rewards.</summary>
    public static void MergeReceivedUpgrades(List<string> remoteUpgrades)
    {
        var missing = remoteUpgrades.Except(ApiManager.Instance.UserData.ReceivedUpgradeIds).ToList();
        if (missing.Count > 0)
            ApiManager.Instance.OnceThereIs<IMergedUpgrades>(upgrades => upgrades.RewardMergedUpgrades(missing));
    }
}

/// <summary>A service of this type comes with the mascot's upgrades.</summary>
public interface IMergedUpgrades
{
    /// <summary>Claims them without a word.</summary>
    void RewardMergedUpgrades(List<string> ids);
}
