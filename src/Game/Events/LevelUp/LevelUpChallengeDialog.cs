using Vandrel.KZ.Tools;
using EventType = Game.LimitedTimeEventAssistant.EventType;

namespace Game;

/// <summary>Shows all chests of a level-up challenge, once in a run of the game. It opens none: the event does that on the map.</summary>
public sealed class LevelUpChallengeDialog : GameEventMapDialog
{
    public const string DialogName = "LevelUpChallengeDialog";

    public ChallengeEventProgressMeter? ProgressMeter;

    /// <summary>The id of the event.</summary>
    private static int? shown;

    static LevelUpChallengeDialog() => SdkHelper.Ended += () => shown = null;

    public static bool WasShown(ChallengeEvent challenge) => shown == challenge.Id;

    public static void Show(ChallengeEvent? activeEvent, Action? sequenceComplete)
    {
        if (activeEvent == null || WasShown(activeEvent))
        {
            sequenceComplete?.Invoke();
            return;
        }

        shown = activeEvent.Id;
        UIAssistant.main.ShowDialog(DialogName, activeEvent, sequenceComplete);
    }

    /// <summary>A player who has begun to play is not interrupted.</summary>
    public static void ShowEventAnnouncement(EventType eventType, Action? sequenceComplete)
    {
        var challenge = ChallengeEventAssistant.GetEvent(eventType);
        if (challenge != null && (challenge.GetEventProgress().IsFinished || SessionAssistant.main.levelsStarted > 0))
            shown = challenge.Id;
        Show(challenge, sequenceComplete);
    }

    public static bool IsNeedToShowEventAnnounceGameStart(EventType eventType) => ChallengeEventAssistant.IsEventActiveUnlockedAndNotComplete(eventType);

    public override void OnCloseClick()
    {
        if (ControlAssistant.BackTimeOut <= 0)
            base.OnCloseClick();
    }

    public override void OnOkButtonClicked()
    {
        ControlAssistant.BackTimeOut = 1;
        base.OnCloseClick();
    }

    protected override void OnEnabled()
    {
        base.OnEnabled();
        if (ProgressMeter != null)
            StartRoutine(ProgressMeter.SetMeterForEvent(ActiveEvent));
    }

    protected override void SetContentText() => ShowTargetsLeft("{[LEVEL_COUNT]}");
}
