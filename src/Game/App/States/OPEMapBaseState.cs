using SharedCore.FiniteStateMachine;

namespace Game;

/// <summary>The map of an event that brings its own screen: a canvas with an <see cref="EventMapScreen"/>, under the usual top bar.</summary>
public abstract class OPEMapBaseState : OffPathRegionBaseState
{
    private const string LogTag = "[OPEMapBaseState]";

    private int _lastLevelAnimatedOnMap = -1;
    private bool isEnteringFromGameplay;

    public override bool IsEnterAllowed
    {
        get
        {
            FindEvent();
            if (currentEvent == null)
                Log.Error($"{LogTag} Can't load into the event with progression type {GetProgressionType} event is null");
            return currentEvent != null;
        }
    }

    /// <summary>Whose map it is.</summary>
    [Runtime]
    protected SkinnableLimitedTimeLevelEvent? currentEvent { get; private set; }

    /// <summary>From then on the event is no longer announced at each start.</summary>
    protected virtual bool IsKnownOnceSeen => true;

    private int eventId => currentEvent?.Id ?? -1;

    protected override RegionManager.RegionDefinition? GetRegionDefinition() => currentEvent?.GetRegionDefinition();

    protected override IEnumerator<Wait> EnterStateCoroutine(State? from)
    {
        using var hold = ControlAssistant.main.HoldUIInput();
        FindEvent();
        isEnteringFromGameplay = from is LevelGameplayState;

        // It is to be seen by the screen, which may begin the next level.
        Level.CurrentProgressionType = GetProgressionType;
        Game.MainMapState.LoadAudioBanks();
        yield return Wait.For(base.EnterStateCoroutine(from));
        UIAssistant.main.HideDialog(MapUI.DialogName, immediate: true);
        UIAssistant.main.HideDialog(MainMenuBottomBarController.DialogName, immediate: true);
        UIAssistant.main.ShowDialog(Game.MainMapState.TopBar);
        if (IsKnownOnceSeen && eventRegionGo != null)
            currentEvent?.MarkEnteredLTLE();
    }

    protected override IEnumerator<Wait> ExitStateCoroutine(State to)
    {
        yield return Wait.For(base.ExitStateCoroutine(to));

        // A level of the event needs what the map was made of.
        if (to == MainMapState && currentEvent != null)
            yield return Wait.For(currentEvent.ExitEvent());
    }

    protected override void SetupRegionBeforeActivate()
    {
        FindEvent();
        if (eventRegionGo!.GetComponentInChildren<SkinnableDialogParams>(includeInactive: true) is SkinnableDialogParams screen)
            screen.ShowScreen([currentEvent, null, isEnteringFromGameplay]);
        else
            Log.Error(LogTag, $" The map of event {eventId} has no SkinnableDialogParams");
    }

    protected override IEnumerator<Wait> LoadRegion()
    {
        yield return Wait.For(base.LoadRegion());
        if (eventRegionGo == null)
            yield break;
        if (eventRegionGo.GetComponentInChildren<JumpOutUI>(includeInactive: true) is JumpOutUI part)
            part.Enabled = false;
        if (eventRegionGo.GetComponentInChildren<Canvas>(includeInactive: true) is Canvas canvas)
            canvas.Root.Camera = RegionManager.Instance.CurrentCamera;
        else
            Log.Error(LogTag, $" The map of event {eventId} has no root canvas");
        yield return Wait.For(GiveCue());
    }

    /// <summary>For whatever shows how far the player is: the level from which the way to the newest one is to be seen.</summary>
    private IEnumerator<Wait> GiveCue()
    {
        var current = ApiManager.Instance.GetLTLECurrentLevel(eventId);
        var cue = current - (_lastLevelAnimatedOnMap >= 0 && _lastLevelAnimatedOnMap < current ? 2 : 1);
        _lastLevelAnimatedOnMap = current;
        Log.Message($"{LogTag} LoadedIntoEventMapMessage: {cue} currentLevel {current} modifier  _lastLevelAnimatedOnMap {_lastLevelAnimatedOnMap}");
        yield return Wait.Frame;
        MessengerEvents.GameEvents.LoadedIntoEventMapMessage.Broadcast(cue);
        SkinnableLimitedTimeLevelEvent.LoadedIntoEventMap.Broadcast(cue);
    }

    private void FindEvent() => currentEvent = CurrentEventGetter as SkinnableLimitedTimeLevelEvent;
}

/// <summary>The levels of <see cref="SkinnableLimitedTimeLevelEvent"/>.</summary>
public sealed class SLTLEMapState : OPEMapBaseState
{
    public override ProgressionType GetProgressionType => ProgressionType.SkinnableLimitedTimeLevelEvent;
}

/// <summary>A climb that begins anew with each lost level.</summary>
public sealed class SCCMapState : OPEMapBaseState
{
    public override ProgressionType GetProgressionType => ProgressionType.SkinnableCloudyClimb;
}

/// <summary>One level a day.</summary>
public sealed class DailyLevelOPEMapState : OPEMapBaseState
{
    public override ProgressionType GetProgressionType => ProgressionType.DailyLevelOffPathEvent;

    /// <summary>It says so itself when its first level is begun.</summary>
    protected override bool IsKnownOnceSeen => false;

    public static void PrintEventLogs() => DailyLevelOffPathEvent.Active?.PrintLogs();
}
