using Engine;
using GH;

namespace Game;

/// <summary>A button that sells a full set of lives for gold. Without enough gold it leads to the shop.</summary>
public sealed class GHPurchaser : Component
{
    [Required]
    private Text priceLabel;

    /// <summary>Goes back to the page before when the deal is done.</summary>
    public bool closeAfterPurchase { get; set; }

    private static int Price => Config.Instance.itemPrices.life_refill;

    public void Purchase()
    {
        if (ApiManager.IsLifeMaxedOut())
        {
            StandardDialog.Show(
                Texts.Show("COMMON_OOPS"), Texts.Show("LIVES_ALREADY_FULL"), showCloseButton: false, Texts.Show("common.ok"));
            return;
        }

        if (ApiManager.CurrencyBalance < Price)
        {
            Glimmerhold.OpenStore(InAppPurchaseEventMonitor.SurfacePoint.RefillLives);
            return;
        }

        ApiManager.CurrencyBalance -= Price;
        ApiManager.RefillLives();
        ApiManager.SaveLocal();
        if (closeAfterPurchase)
            UIAssistant.main.ShowPreviousDialog();
    }

    protected override void OnEnabled() => priceLabel.Value = Price.ToString();
}
