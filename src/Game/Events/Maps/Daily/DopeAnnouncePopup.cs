namespace Game;

/// <summary>Introduces the daily event, and shows the reward for the last win of a full streak.</summary>
public sealed class DopeAnnouncePopup : SLTLEAnnouncementDialog
{
    public new const string DialogName = "DOPEannounceDialog";

    protected override List<RewardData>? CurrentReward => ltle.Rewards.LastOrDefault();

    protected override EventKey MapRequest => MessengerEvents.GameFlow.DailyLevelOPEMapLoadRequested;
}
