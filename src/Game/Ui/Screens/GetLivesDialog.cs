using System.Collections.Generic;
using Engine;
using SharedCore;

namespace Game;

/// <summary>
/// No life is left: the player waits, buys new ones, or is offered one for a video on the way out.
/// </summary>
public sealed class GetLivesDialog : DialogPanel
{
    private const string Placement = "out_of_lives";

    private static readonly RewardData _singleLiveReward = new(RewardType.life, 1);

    /// <summary>Room for what is on sale.</summary>
    [Content]
    private Transform SaleInsertParent;

    private bool LivesJustBought;

    public static bool IsVideoOfferServiceAvailable() =>
        ServiceLocator.Has<IRewardedVideos>() && ServiceLocator.Get<IRewardedVideos>().IsAvailable(Placement);

    public void OnSaleButtonPressed() => Glimmerhold.OpenStore(InAppPurchaseEventMonitor.SurfacePoint.RefillLives);

    protected override void OnEnabled()
    {
        base.OnEnabled();
        LivesJustBought = false;
        ShopEvents.saleButtonMessage.AddListener(OnSaleButtonPressed);
        ShopEvents.SkinSaleSuccess.AddListener(ShowSales);
        ShopEvents.ShopWasClosed.AddListener(OnShopClosed);
        ShopEvents.OnLivesJustBought.AddListener(OnLivesJustBought);
        ShowSales();
        InAppPurchaseEventMonitor.SetPurchaseSurfacePoint.Broadcast(
            (int)InAppPurchaseEventMonitor.SurfacePoint.RefillLives);
    }

    protected override void OnDisabled()
    {
        ShopEvents.saleButtonMessage.RemoveListener(OnSaleButtonPressed);
        ShopEvents.SkinSaleSuccess.RemoveListener(ShowSales);
        ShopEvents.ShopWasClosed.RemoveListener(OnShopClosed);
        ShopEvents.OnLivesJustBought.RemoveListener(OnLivesJustBought);
        base.OnDisabled();
        OfferVideo();
    }

    private static void OfferVideo()
    {
        if (ApiManager.Lives == 0 && IsVideoOfferServiceAvailable())
            ServiceLocator.Get<IRewardedVideos>().Offer(Placement, _singleLiveReward, Claim);
    }

    private static void Claim(bool isWatched)
    {
        if (!isWatched)
            return;
        UIAssistant.main.ShowDialog("RewardedVideoClaimDialog", _singleLiveReward, static () => { });
        ApiManager.SaveLocal();
    }

    private void ShowSales()
    {
        if (SaleInsertParent == null || !ServiceLocator.Has<ISaleFooters>())
            return;
        SaleInsertParent.KillChildren();
        ServiceLocator.Get<ISaleFooters>().InjectInto(SaleInsertParent);
    }

    private void OnLivesJustBought() => LivesJustBought = true;

    private void OnShopClosed()
    {
        ShowSales();
        if (LivesJustBought)
            StartRoutine(Leave());
    }

    /// <summary>The shop lies over the dialog and must be gone first.</summary>
    private IEnumerator<Wait> Leave()
    {
        LivesJustBought = false;
        yield return Wait.For(UIAssistant.WaitWhileAnyTweenOrAnimations(waitFrameBefore: true));
        if (UIAssistant.main.CurrentDialog == MyDialog)
            UIAssistant.main.ShowPreviousDialog();
    }
}
