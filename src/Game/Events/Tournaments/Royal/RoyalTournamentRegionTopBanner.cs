namespace Game;

/// <summary>Names the tournament's region, counts the crowns, and opens the leaderboard.</summary>
public sealed class RoyalTournamentRegionTopBanner : Component
{
    private const float CountSeconds = 0.35f;

    [Content]
    private LimitedTimeEventAssistant.EventType m_EventType = LimitedTimeEventAssistant.EventType.RoyalTournamentEvent;

    /// <summary>The position where crowns land.</summary>
    [Content]
    private Transform? CrownTarget;

    [Required]
    private Text crowns;

    [Required]
    private ClipPlayer impact;

    private ulong shown;
    private Routine? counting;

    private static ulong Crowns => RoyalTournamentEvent.Active?.CrownsShown ?? 0;

    public bool IsClickable() => !ControlAssistant.IsMapButtonInputLocked;

    [Operation]
    public void OnBannerClicked()
    {
        if (IsClickable())
            EventAnnouncementsManager.ShowEventAnnouncement(m_EventType);
    }

    protected override void OnEnabled()
    {
        this.Hear(RoyalTournamentEvent.CrownsShownEvent, OnCrownsArrived);
        Show(Crowns);
        if (CrownTarget != null)
            MessengerEvents.RoyalTournament.InjectCrownTargert_Transform.Broadcast(CrownTarget);
    }

    private void OnCrownsArrived()
    {
        impact.Play("pop");
        counting?.Stop();
        counting = StartRoutine(CountUp(shown, Crowns));
    }

    private IEnumerator<Wait> CountUp(ulong from, ulong to)
    {
        for (var elapsed = 0f; elapsed < CountSeconds && to > from; elapsed += Time.Delta)
        {
            Show(from + (ulong)((to - from) * (elapsed / CountSeconds)));
            yield return Wait.Frame;
        }

        Show(to);
    }

    private void Show(ulong amount)
    {
        shown = amount;
        crowns.Value = amount.ToString(CultureInfo.InvariantCulture);
    }
}
