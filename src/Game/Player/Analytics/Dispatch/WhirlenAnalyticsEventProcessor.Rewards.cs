using static Vandrel.KZ.KZAnalyticsGenerated;

namespace Game;

/// <summary>Rewards that come from no level.</summary>
public sealed partial class WhirlenAnalyticsEventProcessor
{
    private static CherryTreeData Harvest(CherryTreeEventMonitor monitor) => new CherryTreeData
    {
        ActionType = monitor.ActionTypeCode,
        GoldChange = monitor.GoldChange,
        CherryChange = monitor.CherryChange,
        EventTokenChange = monitor.EventTokenChange,
        HarvestCount = monitor.EventArgs.HarvestCount,
    }.WithState(monitor);

    private static PrizeBoxData BoxBought(PrizeBoxEventMonitor monitor) => new PrizeBoxData
    {
        ActionType = monitor.ActionTypeCode,
        EventTokenChange = monitor.EventTokenChange,
        PrizeBoxType = monitor.PrizeBoxCode,
        PrizeBoxSource = (int)monitor.EventArgs.PrizeBoxSource,
    }.WithState(monitor).WithWallet(monitor).But(static record => record.ScrollChange = null);

    private static PrizeWheelData Spin(PrizeWheelEventMonitor monitor) => new PrizeWheelData
    {
        ActionType = monitor.ActionTypeCode,
        EventTokenChange = monitor.EventTokenChange,
        ChargeChange = monitor.SuperStormChargeChange,
        UnlimitedLivesGrantedTime = monitor.UnlimitedLifeMinutesChange,
        CostType = (int)monitor.EventArgs.CostType,
        DayCounter = monitor.EventArgs.DayCounter,
        PrizeWheelType = monitor.EventArgs.PrizeWheelType,
        GoldJackpot = monitor.EventArgs.GoldJackpotGoldAmount,
        PrizeWheelTier = monitor.EventArgs.PrizeWheelTier + 1,
    }.WithState(monitor).WithWallet(monitor).WithBuffGrants(monitor);

    private static MiscRewardData ActivityReward(ActivityRewardEventMonitor monitor) => new MiscRewardData
    {
        ActionType = (int)monitor.EventArgs.ActionType,
        RewardSource = (int)monitor.EventArgs.RewardSource,
        SalePackageId = monitor.EventArgs.SaleEventId,
        PackageId = monitor.EventArgs.PackageId?.ToString(),
        TaleChapterId = monitor.EventArgs.TaleChapterId,
        EventTokenChange = monitor.EventTokenChange,
        UnlimitedLivesGrantedTime = monitor.UnlimitedLifeMinutesChange,
    }.WithState(monitor).WithWallet(monitor);

    private static RewardPreviewData Preview(RewardPreviewEventMonitor monitor) => new RewardPreviewData
    {
        ActionType = (int)EventActionType.View,
        GameEventId = monitor.EventArgs.GameEventId,
        RewardSource = (int)monitor.EventArgs.RewardSource,
    }.WithState(monitor);

    private static CollectibleData Collectable(CollectableEventMonitor monitor) => new CollectibleData
    {
        ActionType = (int?)monitor.EventArgs.ActionType,
        CostType = (int?)monitor.EventArgs.CostType,
        CollectibleType = (int)monitor.EventArgs.CollectableType,
        CollectibleId = monitor.EventArgs.CollectableId,
        GoldChange = monitor.GoldChange,
        CherryChange = monitor.CherryChange,
        ScrollChange = monitor.ScrollChange,
    }.WithState(monitor);

    private static LevelUpData LevelUpgrade(LevelUpgradeEventMonitor monitor) => new LevelUpData
    {
        ActionType = (int)EventActionType.Collect,
        RewardType = monitor.EventArgs.HasChest ? 1 : 2,
        UnlockThreshold = monitor.EventArgs.UnlockThreshold,
        Ability = monitor.AbilityId,
        LightningBoltChange = monitor.BoltChange,
        ThunderEnchantChange = monitor.EnchantChange,
        FasterSuperStormChange = monitor.SuperStormThresholdReductionChange,
        PrizeWheelTierChange = monitor.PrizeWheelTierChange,
        TourPointMultiplierChange = monitor.TournamentPointMultiplierChange,
        EventTokenChange = monitor.EventTokenChange,
        UnlimitedLivesGrantedTime = monitor.UnlimitedLifeMinutesChange,
    }.WithState(monitor).WithWallet(monitor).WithBuffGrants(monitor);
}
