namespace Game;

/// <summary>Shows a button beside the price of more moves whenever a video would give some.</summary>
public sealed class MovesVideoOffer : Component
{
    [Required]
    private SceneObject button;

    [Required]
    private Text amount;

    [Operation]
    public void OnClick()
    {
        Refresh();
        OutOfMovesRvAssistant.WatchAdForReward();
    }

    protected override void OnEnabled() => Refresh();

    private void Refresh()
    {
        button.Active = OutOfMovesRvAssistant.IsAdAvailable();
        if (button.Active)
            amount.Value = "+" + OutOfMovesRvAssistant.GetReward().Amount;
    }
}
