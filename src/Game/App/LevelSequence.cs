using System.Collections.Generic;
using Engine;

namespace Game;

/// <summary>
/// The way through the levels as long as there is no map: the player's newest level first, the next one after each win.
/// </summary>
public class LevelSequence : Component
{
    /// <summary>Another level to begin with; 0 for the player's newest.</summary>
    [Runtime]
    public static int First { get; set; }

    protected override void OnEnabled() => MessengerEvents.GameFlow.OnLoadIntoMainMapRequest.AddListener(GoOn);

    protected override void OnDisabled() => MessengerEvents.GameFlow.OnLoadIntoMainMapRequest.RemoveListener(GoOn);

    protected override IEnumerator<Wait> OnStartedRoutine()
    {
        // Before its first frame the flow of screens refuses everything.
        while (!GameFlowAssistant.IsInit || GameFlowAssistant.Instance.TransitionInProgress)
            yield return Wait.Frame;
        Play(First > 0 ? First : ApiManager.CurrentLevel);
    }

    private void GoOn()
    {
        var hasWon = SessionAssistant.RecentlyPlayedLevelState == SessionAssistant.GameOverState.Succeeded;
        Play(LevelProfile.Main!.level + (hasWon ? 1 : 0));
    }

    /// <summary>Behind the last level the first one waits.</summary>
    private void Play(int level) => StartRoutine(PlayWithLife(level > RegionManager.Instance.TotalLevelsCount() ? 1 : level));

    /// <summary>Without lives there is nowhere to go but to where they come from.</summary>
    private static IEnumerator<Wait> PlayWithLife(int level)
    {
        while (ApiManager.Lives == 0)
        {
            yield return Wait.For(UIAssistant.main.DoShowDialog("GetLivesDialog", immediate: false, isPopup: false, null));
            yield return Wait.Frame;
        }

        // No dialog has come before the level, so it offers the boosters itself.
        Level.IsShowPgbSelectionDialog = true;

        // A level that is not to be had leaves the player with the one before it.
        if (Level.LoadMainMapLevel(level) || LevelProfile.Main != null)
            MessengerEvents.GameFlow.OnLevelLoadRequest.Broadcast();
    }
}
