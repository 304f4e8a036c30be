namespace Game;

/// <summary>What else depends on this level: the tales that it unlocks, and the streak of wins that it begins or continues.</summary>
public sealed partial class StartLevelDialog
{
    [Required]
    private SceneObject TalesFTUE;

    [Required]
    private Text StreakDescripText;

    private void ShowNews()
    {
        TalesFTUE.Active = ServiceLocator.Has<ITales>() && ServiceLocator.Get<ITales>().IsOneLevelBeforeUnlock;
        StartRoutine(FollowStreak());
    }

    private IEnumerator<Wait> FollowStreak()
    {
        while (CheckStreakText())
            yield return Wait.Seconds(1);
    }

    /// <returns>Whether there is something to say.</returns>
    private bool CheckStreakText()
    {
        var streak = Level.LastLevelTappedWasMainPath ? SunshineStreakEvent.Active : null;
        StreakDescripText.SceneObject.Active = streak != null;
        if (streak == null)
            return false;
        StreakDescripText.Value = streak.GetCollectedVisual() == 0
            ? Texts.Show("start.streak.begin")
            : Texts.Get("start.streak.ends").Replace("{0}", streak.TimeLeft.ToSummaryString());
        return true;
    }
}
