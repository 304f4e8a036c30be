namespace Game;

/// <summary>The mascot: upgrades, styles and their screens.</summary>
public static partial class MessengerEvents
{
    public static class LevelUpDialog
    {
        public static readonly EventKey DisableStyleShelfScrolling = new("MessengerEvents.LevelUpDialog.DisableStyleShelfScrolling");
        public static readonly EventKey EnableStyleShelfScrolling = new("MessengerEvents.LevelUpDialog.EnableStyleShelfScrolling");
        public static readonly EventKey ShowLevelUpTab = new("MessengerEvents.LevelUpDialog.ShowLevelUpTab");
    }

    public static class LevelUpManager
    {
        public static readonly EventKey OnUpgradeReceived = new("MessengerEvents.LevelUpManager.OnUpgradeReceived");
    }

    public static class StylesAssistant
    {
        public static readonly EventKey OnCollectionDataChanged = new("MessengerEvents.StylesAssistant.OnCollectionDataChanged");
        public static readonly EventKey DisableStyleShelfScrolling = new("MessengerEvents.StylesAssistant.DisableStyleShelfScrolling");
        public static readonly EventKey EnableStyleShelfScrolling = new("MessengerEvents.StylesAssistant.EnableStyleShelfScrolling");
        public static readonly EventKey InitCollectionScreen = new("MessengerEvents.StylesAssistant.InitCollectionScreen");
    }

    public static class Collections
    {
        public static readonly EventKey OnMainMenuCollectionsButtonPressed = new("MessengerEvents.LevelUpManager.OnMainMenuCollectionsButtonPressed");
    }
}
