using System;
using System.Collections.Generic;
using Engine;

namespace Game;

/// <summary>
/// The way through the levels as long as there is no map: the player's newest level first, the next one after each win.
/// </summary>
public class LevelSequence : Component
{
    /// <summary>The last level that could be built; 0 before the first.</summary>
    private int lastStarted;

    private bool hasStarted;

    /// <summary>Another level to begin with; 0 for the player's newest.</summary>
    [Runtime]
    public static int First { get; set; }

    /// <summary>Off for those who come to look at a level, not to learn it.</summary>
    [Runtime]
    public static bool WithTutorials { get; set; } = true;

    protected override void OnEnabled()
    {
        MessengerEvents.GameFlow.OnLoadIntoMainMapRequest.AddListener(GoOn);
        SessionAssistantEvents.OnLevelStartedEarlyEvent.AddListener(OnLevelComing);
        SessionAssistantEvents.OnLevelStarted.AddListener(OnLevelStarted);
    }

    protected override void OnDisabled()
    {
        MessengerEvents.GameFlow.OnLoadIntoMainMapRequest.RemoveListener(GoOn);
        SessionAssistantEvents.OnLevelStartedEarlyEvent.RemoveListener(OnLevelComing);
        SessionAssistantEvents.OnLevelStarted.RemoveListener(OnLevelStarted);
    }

    protected override IEnumerator<Wait> OnStartedRoutine()
    {
        if (WithTutorials)
            yield return Wait.For(TutorialLoader.Load());

        // Before its first frame the flow of screens refuses everything.
        while (!ApiManager.IsInit || !GameFlowAssistant.IsInit || GameFlowAssistant.Instance.TransitionInProgress)
            yield return Wait.Frame;
        Level.showTutorial = true;
        Play(First > 0 ? First : ApiManager.Instance.CurrentLevel);
    }

    private void OnLevelComing() => hasStarted = false;

    private void OnLevelStarted()
    {
        hasStarted = true;
        if (Level.ProgressionIsMainPath())
            lastStarted = SessionAssistant.main.LevelNumber;
    }

    private void GoOn()
    {
        var level = SessionAssistant.main.LevelNumber;
        var hasWon = SessionAssistant.RecentlyPlayedLevelState == SessionAssistant.GameOverState.Succeeded;
        Level.showTutorial = hasWon;
        Play(!Level.ProgressionIsMainPath() ? ApiManager.Instance.CurrentLevel : !hasStarted ? InsteadOf(level) : hasWon ? level + 1 : level);
    }

    /// <summary>A level that cannot be played leaves the player with the one before it.</summary>
    private int InsteadOf(int level)
    {
        var other = lastStarted > 0 && lastStarted != level ? lastStarted : Math.Max(1, level - 1);
        lastStarted = 0;
        return other;
    }

    /// <summary>Behind the last level the first one waits.</summary>
    private void Play(int level) => StartRoutine(PlayWithLife(level > RegionManager.Instance.TotalLevelsCount() ? 1 : level));

    /// <summary>Without lives there is nowhere to go but to where they come from.</summary>
    private IEnumerator<Wait> PlayWithLife(int level)
    {
        Level.CurrentProgressionType = ProgressionType.MainMap;
        while (ApiManager.Instance.Lives == 0)
        {
            yield return Wait.For(UIAssistant.main.DoShowDialog("GetLivesDialog", immediate: false, isPopup: false, null));
            yield return Wait.Frame;
        }

        // No dialog has come before the level, so it offers the boosters itself.
        Level.IsShowPgbSelectionDialog = true;

        for (; !Level.LoadMainMapLevel(level); level = InsteadOf(level))
            yield return Wait.For(Level.ShowCannotBePlayed(level));
        MessengerEvents.GameFlow.OnLevelLoadRequest.Broadcast();
    }
}
