using SharedCore.FiniteStateMachine;

namespace Game;

/// <summary>From a level back to the map that it lies on, past whatever wants a word with the player on the way.</summary>
public partial class SessionAssistant
{
    /// <summary>Who has won it knows the game well enough to have an opinion.</summary>
    private const int ReviewLevel = 20;

    private static Routine? _doLoadPlayerToLTLEMapRoutine;

    /// <summary>The maps of events. The way to one that is not set leads to the main map.</summary>
    public State? RoyalTournamentState;
    public State? LimitedTimeEventState;
    public State? SkinnableLimitedTimeEventState;
    public State? SkinnableCloudyClimbState;
    public State? DailyLevelOPEMapState;

    /// <summary>Opens the map of an event that is a dialog, behind the loading screen.</summary>
    /// <param name="mapName">The dialog's name without "Map".</param>
    /// <param name="inject">The event's own look for it.</param>
    public static void LoadPlayerToEventMap(ILevelOwner eventToLoad, string mapName = "LTLE", SceneObject? inject = null)
    {
        if (_doLoadPlayerToLTLEMapRoutine is { IsRunning: true })
            Log.Error("Trying to load LTLE map, when other loading routine is active. This call was ignored. Please check game logic, or any button that call this method.");
        else
            _doLoadPlayerToLTLEMapRoutine = Glimmerhold.Instance.StartRoutine(DoLoadPlayerToEventMap(eventToLoad, mapName, inject));
    }

    /// <summary>Asks for the map of the current progression; for the main map when its event is over.</summary>
    public void DoExitForProgressionType()
    {
        var progression = IsPlayingExpiredEvent() ? ProgressionType.MainMap : Level.CurrentProgressionType;
        switch (progression)
        {
            case ProgressionType.MainMap:
                GoToMapState();
                break;
            case ProgressionType.RoyalTournament:
                ChangeStateToRoyalTournament();
                MessengerEvents.RoyalTournament.GoToTournamentsImmidiately.Broadcast();
                break;
            case ProgressionType.SkinnableLimitedTimeLevelEvent:
                LoadSLTLEMap();
                break;
            case ProgressionType.SkinnableCloudyClimb:
                LoadSCCMap();
                break;
            case ProgressionType.DailyLevelOffPathEvent:
                LoadDailyLevelOPEMap();
                break;
            default:
                Log.Error("Wrong current progression value for SessionAssistant Quit");
                GoToMapState();
                break;
        }
    }

    private static void GoToMapState() => MessengerEvents.GameFlow.OnLoadIntoMainMapRequest.Broadcast();

    private static void GoToEventMap(State? map, string name)
    {
        // One that cannot be entered would leave the player where there is nothing more to do.
        if (map != null && map.IsEnterAllowed)
        {
            Messenger.Broadcast(map.Data.Message);
            return;
        }

        if (map == null)
            Log.Error($"{name}State == null. Can't load into {name}");
        GoToMapState();
    }

    private static IEnumerator<Wait> DoLoadPlayerToEventMap(ILevelOwner eventToLoad, string mapName, SceneObject? inject)
    {
        UIAssistant.main.ShowDialog("Loading");
        yield return Wait.Seconds(1);
        SessionAssistantEvents.OnGoToLTLEMap.Broadcast();
        UIAssistant.main.ShowDialog(mapName + "Map", mapName, eventToLoad, inject);
        UIAssistant.main.HideDialog("Loading");
    }

    private static IEnumerator<Wait> AskForReview()
    {
        // Closing it must not bring the screens of the level back.
        UIAssistant.main.ClearStack();
        return UIAssistant.main.DoShowDialog("ReviewDialog", immediate: false, isPopup: false, null);
    }

    private void ChangeStateToRoyalTournament() => GoToEventMap(RoyalTournamentState, "RoyalTournament");

    private void LoadLTLEMap() => GoToEventMap(LimitedTimeEventState, "LimitedTimeEvent");

    private void LoadSLTLEMap() => GoToEventMap(SkinnableLimitedTimeEventState, "SkinnableLimitedTimeEvent");

    private void LoadSCCMap() => GoToEventMap(SkinnableCloudyClimbState, "SkinnableCloudyClimb");

    private void LoadDailyLevelOPEMap() => GoToEventMap(DailyLevelOPEMapState, "DailyLevelOPEMap");

    private void ListenForMapRequests()
    {
        this.Hear(MessengerEvents.GameFlow.RoyalTournamentLoadRequest, ChangeStateToRoyalTournament);
        this.Hear(MessengerEvents.GameFlow.LTLEMapLoadReguest, LoadLTLEMap);
        this.Hear(MessengerEvents.GameFlow.SLTLEMapLoadReguest, LoadSLTLEMap);
        this.Hear(MessengerEvents.GameFlow.SCCEMapLoadReguest, LoadSCCMap);
        this.Hear(MessengerEvents.GameFlow.DailyLevelOPEMapLoadRequested, LoadDailyLevelOPEMap);
    }

    private IEnumerator<Wait> ReturnToMapRoutine()
    {
        yield return Wait.Frame;

        // On its own, so that a dialog that fails does not cut off the way home.
        yield return Wait.For(Glimmerhold.Instance.StartRoutine(ShowEndGameDialogs()));
        yield return Wait.For(UIAssistant.WaitWhileAnyTweenOrAnimations());
        DoExitForProgressionType();
    }

    /// <summary>One request at most: to sign in, to rate the game, or to invite friends.</summary>
    private IEnumerator<Wait> ShowEndGameDialogs()
    {
        var isCompleted = Level.ProgressionIsMainPath() && GameplayData.Instance.LevelCompletionState != LevelCompletionState.NotCompleted;
        var friends = ServiceLocator.Has<IFriendsPrompts>() ? ServiceLocator.Get<IFriendsPrompts>() : null;
        friends?.SyncFriends();
        if (isCompleted && friends?.ShouldShowLoginDialog() == true)
            yield return Wait.For(friends.ShowLoginDialog());
        else if (isCompleted && LevelNumber == ReviewLevel)
            yield return Wait.For(AskForReview());
        else if (friends?.IsShowInviteDialog == true)
            yield return Wait.For(friends.ShowFriendsInviteDialogWhileActive());
    }
}
