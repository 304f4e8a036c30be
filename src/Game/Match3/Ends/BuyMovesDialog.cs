namespace Game;

/// <summary>What more moves cost in this attempt.</summary>
public sealed class BuyMovesDialog : DialogPanel
{
    [Required]
    private Text priceLabel;

    [Operation] public void OnBuy() => OutOfMovesAssistant.Instance.TryToBuyCurrentTier();

    /// <summary>Without more moves the level is lost.</summary>
    [Operation] public void OnClose() => SessionAssistant.main.Continue();

    protected override void OnEnabled()
    {
        base.OnEnabled();
        var offer = OutOfMovesAssistant.Instance;
        offer.CalculateExtraMovesCost(SessionAssistant.main.AttemptsOnLevel);
        priceLabel.Value = offer.CurrentExtraMovesCost.ToString(CultureInfo.InvariantCulture);
    }
}
