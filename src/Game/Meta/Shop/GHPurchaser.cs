using System.Globalization;
using Engine;
using GH;
using Vandrel.KZ;
using static Game.InAppPurchaseEventMonitor;

namespace Game;

/// <summary>A button that sells a full set of lives, or a pack of boosters, for gold. Without enough gold it leads to the shop.</summary>
public sealed class GHPurchaser : Component
{
    private const string Life = "life";

    [Required]
    private Text priceLabel;

    /// <summary>Says how many boosters a pack has.</summary>
    [Content]
    private Text? amount;

    /// <summary>Lives, or the id of a booster.</summary>
    [Content]
    private string goodId = Life;

    /// <summary>Goes back to the page before when the deal is done.</summary>
    public bool closeAfterPurchase { get; set; }

    private BoostData Pack => Config.Instance.GetBoostData(Boost.GetType(goodId));

    private int Price => goodId == Life ? Config.Instance.itemPrices.life_refill : Pack.purchase_price;

    /// <summary>For a page that serves several goods.</summary>
    public void Offer(string good)
    {
        goodId = good;
        priceLabel.Value = Price.ToString(CultureInfo.InvariantCulture);
        if (amount != null)
            amount.Value = "x" + Pack.purchase_quantity.ToString(CultureInfo.InvariantCulture);
    }

    public void Purchase()
    {
        if (goodId == Life && ApiManager.IsLifeMaxedOut())
        {
            StandardDialog.Show(
                Texts.Show("COMMON_OOPS"), Texts.Show("LIVES_ALREADY_FULL"), showCloseButton: false, Texts.Show("common.ok"));
            return;
        }

        if (ApiManager.Instance.CurrencyBalance < Price)
        {
            Glimmerhold.OpenStore(goodId == Life ? SurfacePoint.RefillLives : SurfacePoint.BuyBoost);
            return;
        }

        Report();
        ApiManager.Instance.CurrencyBalance -= Price;
        if (goodId == Life)
            RefillLives();
        else
            GrantPack();
        ApiManager.Instance.SaveLocal();
        if (closeAfterPurchase)
            UIAssistant.main.ShowPreviousDialog();
    }

    protected override void OnEnabled() => Offer(goodId);

    /// <summary>Before anything changes hands: events tell the balances as they were.</summary>
    private void Report()
    {
        var analytics = AnalyticsAssistant.Instance;
        if (goodId == Life)
            analytics.RegisterEventMonitor<LivesRefillEventMonitor>();
        else
            analytics.RegisterEventMonitor<BoostEventMonitor>(new BoostEventArgs(EventActionType.Buy, Boost.GetType(goodId), Pack.purchase_quantity, Price));
    }

    private void RefillLives()
    {
        KZTraitsGenerated.Economy.LivesCurrencyUse += Price;
        ApiManager.Instance.GainLife(ApiManager.MaxLives);
    }

    private void GrantPack()
    {
        KZTraitsGenerated.Economy.BoostsCurrencyUse += Price;
        ApiManager.Instance.IncreaseItemQuantity(goodId, Pack.purchase_quantity);
        ItemCounter.RefreshBoosts();
        AudioAssistant.Shot("RewardCollected");
    }
}
