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

    public void ForceLocalize()
    {
        var next = LevelUpManager.Instance.GetNextNotOwnedThreshold();
        GetComponent<Text>()!.Value = next < 1 ? Texts.Show(MoreUpgrades) : Texts.Count(NextUpgrade, next - StylesAssistant.Instance.GetNumOwnedStyles());
    }

    protected override void OnEnabled()
    {
        this.Hear(StylesAssistant.NewStyleRewarded, ForceLocalize);
        this.Hear(MessageEvents.StylesAssistantEvents.OnNewStyleAwardPEFCompleted, ForceLocalize);
        ForceLocalize();
    }
}
