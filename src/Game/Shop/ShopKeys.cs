namespace Game;

/// <summary>Shop, purchases and offers.</summary>
public static partial class MessengerEvents
{
    public static class GoldShop
    {
        public static readonly EventKey DisableGoldShopScrolling = new("MessengerEvents.GoldShopDisableGoldShopScrolling");
        public static readonly EventKey EnableGoldShopScrolling = new("MessengerEvents.GoldShopEnableGoldShopScrolling");
        public static readonly EventKey SetCherryModuleAsFirst = new("MessengerEvents.GoldShopSetCherryModuleAsFirst");
        public static readonly EventKey SetCherryModuleNotFirst = new("MessengerEvents.GoldShopSetCherryModuleNotFirst");
        public static readonly EventKey RefreshShopLayout = new("MessengerEvents.GoldShopRefreshShopLayout");
        public static readonly EventKey<GHPurchaserIAP> RemoveShopItem = new("MessengerEvents.GoldShopRemoveShopItem");
        public static readonly EventKey<FlowQueueBaseComponent> OnAutoCloseAfterSuccess = new("MessengerEvents.GoldShopOnAutoCloseAfterSuccess");
        public static readonly EventKey<Guid> OnIAPsuccessPurchaseOperation = new("MessengerEvents.GoldShopOnIAPsuccessPurchaseOperation");
        public static readonly EventKey KeepModifiedGoldShopOpenRequest = new("MessengerEvents.GoldShopKeepModifiedGoldShopOpenRequest");
        public static readonly EventKey ReleaseModifiedGoldShopOpenRequest = new("MessengerEvents.GoldShopReleaseModifiedGoldShopOpenRequest");
    }

    public static class TessaryStoreEvents
    {
        public static readonly EventKey<KZPackage> OnPackagePurchased_KZPackage = new("MessengerEvents.TessaryStoreEventsOnPackagePurchased_KZPackage");
        public static readonly EventKey OnPrizeFlowFinishedForStorePurchase = new("MessengerEvents.TessaryStoreEventsOnPrizeFlowFinishedForStorePurchase");
    }

    public static class UpsellOffer
    {
        public static readonly EventKey OnUpsellOfferDeclined = new("MessengerEvents.UpsellOfferOnUpsellOfferDeclined");
    }
}
