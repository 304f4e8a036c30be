namespace Game;

/// <summary>Says how many crowns the stage is worth that is being offered.</summary>
public sealed class StagePrize : Component
{
    [Required]
    public Text amount;

    protected override void OnEnabled()
    {
        var crowns = (RoyalTournamentEvent.Active?.BaseCrownsAwarded ?? 0) * FirstTryMultiplierAssistant.Read();
        amount.Value = "x" + crowns.ToString(CultureInfo.InvariantCulture);
    }
}
