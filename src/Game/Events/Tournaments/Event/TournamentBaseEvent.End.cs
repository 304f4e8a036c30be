using EventBase = Game.LimitedTimeEventAssistant.EventBase;

namespace Game;

/// <summary>The device's clock says that it is over, the server confirms it, and the next visit to the map brings the recap.</summary>
public abstract partial class TournamentBaseEvent
{
    public static readonly EventKey<TournamentBaseEvent> DID_FINISH = new("T_FINISHED");

    private const int ServerTimeoutSeconds = 30;

    /// <summary>Clocks may differ by as much.</summary>
    private static readonly TimeSpan MostHonestAdvance = TimeSpan.FromMinutes(5);

    /// <summary>The server has answered in this run, whatever it said.</summary>
    private bool recapAlreadyShowed;

    /// <summary>The server has confirmed the end.</summary>
    private bool isPastDue;

    private bool isPastDueChecking;
    private Routine? waitingForMap;
    private FlowOperationBase? recap;

    public int RecapPriority => RegionManager.GetFlowPriority(MapFlowPriorityType.TournamentBaseEventRecap) + (int)GetEventType();

    /// <summary>A recap is worth showing for as long again as the tournament has lasted.</summary>
    public static bool IsWithinRecapTimeRange(DateTime start, DateTime end) => KZTime.ReliableUtcNow < end.InUtc() + (end - start);

    public bool IsWithinRecapTimeRange() => IsWithinRecapTimeRange(GameEvent.StartDate, GameEvent.EndDate);

    public void ReactToEventFinished(EventBase expiredEvent)
    {
        if (expiredEvent == this && !recapAlreadyShowed && TimeLeft <= TimeSpan.Zero)
            CheckServerTime(Conclude, null);
    }

    /// <param name="onSuccess">Hears whether the player's clock runs ahead.</param>
    public void CheckServerTime(Action<bool> onSuccess, Action? onFail)
    {
        Log.Message("Tournament Event is done, we need to check server time");
        KZTime.GetServerTime(ServerTimeoutSeconds, Judge, _ =>
        {
            Log.Warning("Can't get server time to verify Tournament Event ending");
            onFail?.Invoke();
        });

        void Judge(DateTime serverTime)
        {
            var isCheater = EndDate.InUtc() - serverTime.InUtc() > MostHonestAdvance;
            if (isCheater)
                Log.Warning("User switch clock to pass Tournament Event");
            onSuccess(isCheater);
        }
    }

    public void OnApplicationPause(bool isPaused)
    {
        if (!isPaused && !AdService.watchingAdNow && !AdService.inRVflow)
            ReactToEventFinished(this);
    }

    /// <summary>Whoever never entered hears nothing of the end.</summary>
    public void ShowRecap()
    {
        if (!IsWithinRecapTimeRange())
        {
            Log.Message("MarkFinished as !IsWithinRecapTimeRange()");
            MarkFinished();
            return;
        }

        UpdateConfigValues(-1);
        if (MarkedAsFinished || !DidEnterTournament())
        {
            Log.Message($"MarkFinished as !MarkedAsFinished {!MarkedAsFinished} && DidEnterTournament() {DidEnterTournament()}");
            MarkFinished();
            return;
        }

        // The end is noticed in more than one way, and again at each visit to the map. One that failed comes at the next start.
        if (recap is null or { IsCanceled: true })
            recap = AddToMap(ShowRecapDialog(), RecapPriority, "Recap: ");
    }

    public void MarkFinished()
    {
        if (MarkedAsFinished)
            return;
        eventSaveData.IsFinished = true;
        ApiManager.Instance.Save();
        (GameEvent as KZGameEvent)?.FinishAndRemove();
        (GameEvent as KZPastDueGameEvent)?.Remove();
        RemoveAllListeners();
        DID_FINISH.Broadcast(this);
    }

    /// <summary>The SDK has put it among what is over, perhaps while the game was closed.</summary>
    public override void ReactToPastDueEvent(KZPastDueGameEvent pastDueEvent)
    {
        GameEvent = pastDueEvent;
        if (MarkedAsFinished)
        {
            // It was settled on another device.
            pastDueEvent.Remove();
            return;
        }

        RemoveAllListeners();
        CheckIsPastDue();
        SchedulePastDueRecapPopupIfNeed();
    }

    public void SchedulePastDueRecapPopupIfNeed()
    {
        if (waitingForMap is not { IsRunning: true })
            waitingForMap = LimitedTimeEventAssistant.Instance.StartRoutine(SchedulePastDueRecapOnMap());
    }

    private void Conclude(bool isCheater)
    {
        recapAlreadyShowed = true;
        if (isCheater)
        {
            Log.Warning("User cheat with time ti close Tournament Event. He will not take a rewark");
            (GameEvent as KZGameEvent)?.FinishAndRemove();
            return;
        }

        isPastDue = true;
        (GameEvent as KZGameEvent)?.Finish();
        SchedulePastDueRecapPopupIfNeed();
    }

    private void CheckIsPastDue()
    {
        if (isPastDue || isPastDueChecking)
            return;
        isPastDueChecking = true;
        CheckServerTime(
            isCheater => (isPastDueChecking, isPastDue) = (false, !isCheater),
            () => isPastDueChecking = false);
    }

    private IEnumerator<Wait> SchedulePastDueRecapOnMap()
    {
        // Before, nobody answers who asks for the standings.
        yield return Startup.LoginAnswered;

        // The server may take half a minute to answer, in which the map could show nothing else.
        while (!MainMapState.IsCurrentState || isPastDueChecking)
            yield return Wait.Frame;
        if (isPastDue)
            ShowRecap();
    }
}
