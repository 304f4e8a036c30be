namespace Game;

/// <summary>Introduces the daily event, with what the last win in a row pays.</summary>
public sealed class DopeAnnouncePopup : SLTLEAnnouncementDialog
{
    public new const string DialogName = "DOPEannounceDialog";

    protected override List<RewardData>? CurrentReward => ltle.Rewards.LastOrDefault();

    protected override EventKey MapRequest => MessengerEvents.GameFlow.DailyLevelOPEMapLoadRequested;
}
