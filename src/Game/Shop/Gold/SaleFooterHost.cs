namespace Game;

/// <summary>Shows the running sales on a dialog that asks for gold, and leads from them to the shop.</summary>
public sealed class SaleFooterHost : Component
{
    /// <summary>Room for the sales; hidden while there are none.</summary>
    [Required]
    private Transform SaleInsertParent;

    /// <summary>What a purchase is put down to.</summary>
    [Content]
    private InAppPurchaseEventMonitor.SurfacePoint surfacePoint;

    protected override void OnEnabled()
    {
        ShopEvents.saleButtonMessage.AddListener(OpenStore);
        ShopEvents.SkinSaleSuccess.AddListener(ShowSales);
        ShopEvents.ShopWasClosed.AddListener(ShowSales);
        ShowSales();
        InAppPurchaseEventMonitor.SetPurchaseSurfacePoint.Broadcast((int)surfacePoint);
    }

    protected override void OnDisabled()
    {
        ShopEvents.saleButtonMessage.RemoveListener(OpenStore);
        ShopEvents.SkinSaleSuccess.RemoveListener(ShowSales);
        ShopEvents.ShopWasClosed.RemoveListener(ShowSales);
    }

    private void OpenStore() => Glimmerhold.OpenStore(surfacePoint);

    private void ShowSales()
    {
        SaleInsertParent.KillChildren();
        SaleInsertParent.SceneObject.Active = SkinnableSaleAssistant.HasInstance()
            && SkinnableSaleAssistant.Instance.InjectStoreSalesPlease(SaleInsertParent, SkinnableSaleAssistant.InjectType.Footer) > 0;
    }
}
