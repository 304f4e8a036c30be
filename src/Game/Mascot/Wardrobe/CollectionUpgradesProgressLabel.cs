namespace Game;

/// <summary>Tells how many styles are missing for the next upgrade.</summary>
public sealed class CollectionUpgradesProgressLabel : Component
{
    [TextKey]
    [Content]
    private string NextUpgrade = "wardrobe.upgrade";

    /// <summary>For who has all of them.</summary>
    [TextKey]
    [Content]
    private string MoreUpgrades = "wardrobe.upgrade.more";

    /// <summary>As long as one waits to be claimed, nothing is missing for the next.</summary>
    [TextKey]
    [Content]
    private string ReadyUpgrade = "wardrobe.upgrade.ready";

    public void ForceLocalize()
    {
        var (upgrades, label) = (LevelUpManager.Instance, GetComponent<Text>()!);
        if (upgrades.IsUpgradeClaimable())
            label.Value = Texts.Show(ReadyUpgrade);
        else if (upgrades.GetNextNotOwnedThreshold() is > 0 and var next)
            label.Value = Texts.Count(NextUpgrade, next - StylesAssistant.Instance.GetNumOwnedStyles());
        else
            label.Value = Texts.Show(MoreUpgrades);
    }

    protected override void OnEnabled()
    {
        this.Hear(StylesAssistant.NewStyleRewarded, ForceLocalize);
        this.Hear(MessageEvents.StylesAssistantEvents.OnNewStyleAwardPEFCompleted, ForceLocalize);
        this.Hear(MessengerEvents.LevelUpManager.OnUpgradeReceived, ForceLocalize);
        ForceLocalize();
    }
}
