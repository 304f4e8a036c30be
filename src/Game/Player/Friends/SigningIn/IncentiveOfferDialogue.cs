namespace Game;

/// <summary>Gold for a player who has bought something once and not been back for long.</summary>
public sealed class IncentiveOfferDialogue : Component
{
    public const int LapsedSpenderGoldRewardAmount = 2;

    [Operation] public void OnClaim()
    {
        // The claim is only good until the button has been pressed, and the dialog takes a moment to go.
        var days = SessionsDaysPlanningTracking.Instance;
        if (days.GetIncentiveClaimTime() != 0)
            return;
        AnalyticsAssistant.Instance.RegisterEventMonitor<LapsedSpenderEventMonitor>();
        days.SetIncentiveClaimTime(updateFileAfter: false);
        days.showIncentiveOfferDialogue = false;
        ApiManager.Instance.CurrencyBalance += LapsedSpenderGoldRewardAmount;
        ApiManager.Instance.SaveLocal();
        ApiManager.RaiseUserUpdated();
        UIAssistant.main.ShowPreviousDialog();
    }
}
