using static Vandrel.KZ.KZAnalyticsGenerated;
using Catalogue = Vandrel.KZ.KZAnalyticsGenerated;

namespace Game;

/// <summary>The player's way through the game's screens, tutorials and tales.</summary>
public sealed partial class WhirlenAnalyticsEventProcessor
{
    private static PushNotificationData NotificationPermission(NotificationPermissionEventMonitor monitor) =>
        new PushNotificationData { ActionType = monitor.ActionTypeCode, PermissionGranted = monitor.PushNotificationsEnabledCode }.WithState(monitor);

    private static AppUpgradeData AppUpgrade(AppUpgradeEventMonitor monitor) =>
        new AppUpgradeData { CocosId = monitor.EventArgs.SecondaryId }.WithState(monitor);

    private static FTUEData Ftue(FtueEventMonitor monitor) => new FTUEData
    {
        ActionType = monitor.ActionTypeCode,
        ScrollChange = monitor.ScrollChange,
        EventTokenChange = monitor.EventTokenChange,
        FtueType = monitor.EventArgs.FtueType,
        FeatureType = monitor.EventArgs.FeatureType,
        LevelAtFtue = monitor.EventArgs.Level,
    }.WithState(monitor);

    private static Catalogue.TaleData TaleTask(TalesEventMonitor monitor) => new Catalogue.TaleData
    {
        ActionType = monitor.ActionTypeCode,
        ScrollChange = monitor.ScrollChange,
        TaleId = monitor.EventArgs.TaleId,
        TaskGroupId = monitor.EventArgs.GroupId,
        TaskId = monitor.EventArgs.TaskId,
        ChapterId = monitor.EventArgs.ChapterId,
        PlaythroughNumber = monitor.EventArgs.PlaythroughNumber,
        LoadTime = monitor.EventArgs.ChapterLoadTime,
    }.WithState(monitor).WithLastGames(monitor);

    private static TaleDownloadData TaleDownload(TaleDownloadMonitor monitor) =>
        new TaleDownloadData { ActionType = monitor.ActionTypeCode, TaleId = monitor.EventArgs.TaleId }.WithState(monitor);

    private static NavigationData DirectNavigation(DirectNavigationEventMonitor monitor) => new NavigationData
    {
        ActionType = monitor.ActionTypeCode,
        Origin = (int)monitor.EventArgs.Origin,
        Destination = (int)monitor.EventArgs.Destination,
    }.WithState(monitor);

    private static FeatureEngageData FeatureEngage(FeatureEngageEventMonitor monitor) => new FeatureEngageData
    {
        ActionType = monitor.ActionTypeCode,
        FeatureType = monitor.EventArgs.Feature,
        TotalFriends = monitor.EventArgs.TotalFriends,
        RankingStatus = monitor.EventArgs.FriendsLeaderboardRank,
    }.WithState(monitor);
}
